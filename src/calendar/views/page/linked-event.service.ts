import { Location } from '@angular/common';
import { Injectable, effect, inject, untracked } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Store, select } from '@ngxs/store';
import { findImportedEvent, getLinkedEvent } from './linked-event';
import { toListItem } from '../../data/all-day-shift';
import { CalendarSelectors } from '../../data/calendar.selectors';
import { CalendarSyncSelectors } from '../../data/calendars/calendar-sync.selectors';
import { isWholeSeries } from '../../data/event-overrides';
import { CalendarEventApiService } from '../../data/events/calendar-event-api.service';
import {
  ClearTargetEvent,
  GetCalendarEvent,
  OnRemoteEventClick,
  UpdateTargetEvent,
} from '../../data/events/calendar-events.actions';
import { CalendarEventsSelectors } from '../../data/events/calendar-events.selectors';
import type { CalendarTargetEvent } from '../../data/events/calendar-target-event';
import { findAgain } from '../../data/events/find-again';
import { isEventsAlreadyLoaded } from '../../data/events/loaded-date-range';
import { SetSelectedDate } from '../../data/navigation/calendar-navigation-bar.actions';
import { CalendarViewSelectors } from '../../data/navigation/calendar-view.selectors';
import { ChangeSearchTerm } from '../../data/navigation/calendar.actions';
import { Failures } from '~/core/api/failures';
import { FeatureRoute } from '~/core/enums/routes';
import dayjs from '~/core/helpers/dayjs';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';

/** Leads to the event that a link names, or that was just saved: to its day at once, to its details when that has loaded. */
@Injectable()
export class LinkedEventService {
  private readonly api = inject(CalendarEventApiService);
  private readonly failures = inject(Failures);
  private readonly location = inject(Location);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);

  private readonly target = select(CalendarEventsSelectors.targetEvent);
  private readonly selectedDate = select(CalendarViewSelectors.selectedDate);
  private readonly loadedDateRange = select(CalendarEventsSelectors.loadedDateRange);
  private readonly ownCalendar = select(CalendarSyncSelectors.syncSystemCalendar);
  private readonly ownEvents = select(CalendarSelectors.filteredEventsExt);
  private readonly calendarEvents = select(CalendarSelectors.calendarEvents);

  private opening: CalendarTargetEvent | null = null;

  constructor() {
    const saved = this.target();
    if (saved) this.showSaved(saved);
    effect(() => {
      const target = this.target();
      if (!target || target === this.opening) return;
      const step = this.findNextStep(target);
      if (step) untracked(step);
    });
  }

  follow(address: string) {
    const target = getLinkedEvent(address);
    if (target?.viewedDate) this.lead(target);
    if (target !== undefined) this.location.replaceState(`/${FeatureRoute.Root}/${FeatureRoute.Calendar}`);
  }

  /** It may be in a calendar that isn't shown. */
  private showSaved(target: CalendarTargetEvent) {
    const isHidden = !!target.viewedEventId && this.ownCalendar()?.isHidden;
    if (isHidden) this.forget(target);
    else this.lead(target);
  }

  private lead(target: CalendarTargetEvent) {
    const date = dayjs.unix(target.viewedDate);
    if (!date.isSame(this.selectedDate())) this.store.dispatch(new SetSelectedDate(date));
    this.store.dispatch([new ChangeSearchTerm(''), new UpdateTargetEvent(target)]);
  }

  /** None while the lists may still bring the event. */
  private findNextStep(target: CalendarTargetEvent) {
    const { viewedEventId: id, viewedDate: startTime } = target;
    const hasMovedOn = this.selectedDate().unix() !== startTime;
    if (hasMovedOn) return () => this.forget(target);
    if (!id) {
      const event = findImportedEvent(this.calendarEvents(), target);
      return event && (() => this.open(target, new OnRemoteEventClick(event)));
    }
    if (!isEventsAlreadyLoaded({ startTime, endTime: startTime }, this.loadedDateRange())) return;
    const events = this.ownEvents();
    const event = findAgain(events, { id, startTime }) ?? events.find(event => event.id === id);
    if (event) return () => this.open(target, new GetCalendarEvent(event));
    const isHidden = this.ownCalendar()?.isHidden;
    return () => (isHidden ? this.tellMissing(target) : this.askForDate(target, id));
  }

  private open(target: CalendarTargetEvent, action: GetCalendarEvent | OnRemoteEventClick) {
    this.opening = target;
    const forget = () => this.forget(target);
    this.store.dispatch(action).subscribe({ next: forget, error: forget });
  }

  /** A single event may have moved since the link was made. */
  private askForDate(target: CalendarTargetEvent, id: number) {
    this.opening = target;
    this.api
      .get(id)
      .pipe(this.failures.say())
      .subscribe({
        next: event => {
          if (this.target() !== target) return;
          const isSeries = !!event && isWholeSeries(event);
          const viewedDate = event?.id && !isSeries ? toListItem(event).startTime : target.viewedDate;
          if (viewedDate === target.viewedDate) this.tellMissing(target);
          else this.lead({ ...target, viewedDate });
        },
        error: () => this.forget(target),
      });
  }

  private tellMissing(target: CalendarTargetEvent) {
    this.forget(target);
    this.store.dispatch(new ShowErrorToastr(this.translate.instant('TOASTR_NOTIFICATION.EVENT_NOT_EXISTS')));
  }

  /** Another link may have come meanwhile. */
  private forget(target: CalendarTargetEvent) {
    if (this.target() === target) this.store.dispatch(new ClearTargetEvent());
  }
}
