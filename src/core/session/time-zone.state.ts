import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { type Observable, tap } from 'rxjs';
import { type EventTimeZone, toEventTimeZones } from './event-time-zones';
import { TimeZoneApiService } from './time-zone-api.service';
import * as TimeZonesActions from './time-zones.actions';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { TimeZone } from '~/core/models/time-zone';

export interface TimeZoneStateModel {
  timeZones: TimeZone[];
  eventTimeZones: EventTimeZone[];
  /** Part of a country's name. */
  search: string;
}

type Context = StateContext<TimeZoneStateModel>;

@State<TimeZoneStateModel>({ name: 'timeZoneState', defaults: { timeZones: [], eventTimeZones: [], search: '' } })
@Injectable()
export class TimeZoneState {
  private readonly api = inject(TimeZoneApiService);
  private isFresh = false;

  @Selector()
  static timeZones({ timeZones }: TimeZoneStateModel) {
    return timeZones;
  }

  @Selector()
  static eventTimeZones({ eventTimeZones }: TimeZoneStateModel) {
    return eventTimeZones;
  }

  @Selector()
  static search({ search }: TimeZoneStateModel) {
    return search;
  }

  /** The list kept on the device serves at once; the server's replaces it, once a run. */
  @Action(TimeZonesActions.LoadListTimeZones)
  load(context: Context): Observable<unknown> | void {
    if (this.isFresh) return;
    const kept = LocalStorageService.getTimeZones();
    if (!kept) return this.refresh(context);
    hold(context, kept);
    this.refresh(context).subscribe({ error: () => undefined });
  }

  @Action(TimeZonesActions.SearchCountriesInTimeZones)
  search({ patchState }: Context, { search }: TimeZonesActions.SearchCountriesInTimeZones) {
    patchState({ search });
  }

  @Action(TimeZonesActions.RemoveDailightTimeInCountries)
  removeDaylightTime(context: Context, { ids }: TimeZonesActions.RemoveDailightTimeInCountries) {
    return this.api.removeDayLightTime({ ids }).pipe(
      tap(changed => {
        const changedIds = new Set(changed?.map(({ id }) => id));
        const zones = context.getState().timeZones.map(zone => (changedIds.has(zone.id) ? withoutRules(zone) : zone));
        holdAndKeep(context, zones);
      }),
    );
  }

  private refresh(context: Context) {
    return this.api.getList().pipe(
      tap(zones => {
        holdAndKeep(context, zones ?? []);
        this.isFresh = true;
      }),
    );
  }
}

function holdAndKeep(context: Context, timeZones: TimeZone[]) {
  hold(context, timeZones);
  LocalStorageService.setTimeZones(timeZones);
}

function hold({ patchState }: Context, timeZones: TimeZone[]) {
  patchState({ timeZones, eventTimeZones: toEventTimeZones(timeZones) });
}

function withoutRules(zone: TimeZone) {
  return new TimeZone({ ...zone, dayLightTime: null, standartTime: null });
}
