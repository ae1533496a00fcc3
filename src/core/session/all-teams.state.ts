import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import { LoadGroupsForAllUsersPrograms } from './common-groups.actions';
import { entitleGroup } from './entitle-group';
import { GroupListApiService } from './group-list-api.service';
import { SortHelper } from '~/core/helpers/sort.helper';
import type { Group } from '~/core/models/group';
import { type LoadStatus, followLoad } from '~/core/store/load-status';
import { HubRemoveGroups, HubSynchronization, HubUpdateGroups } from '~/hub/hub.actions';

export interface AllTeamsStateModel {
  /** Sorted by name. */
  groups: Group[];
  status: LoadStatus;
}

type Context = StateContext<AllTeamsStateModel>;

/** The groups of all the person's teams. */
@State<AllTeamsStateModel>({ name: 'allTeamsState', defaults: { groups: [], status: 'loading' } })
@Injectable()
export class AllTeamsState implements NgxsOnInit {
  private readonly api = inject(GroupListApiService);
  private readonly translate = inject(TranslateService);

  @Selector()
  static groups({ groups }: AllTeamsStateModel) {
    return groups;
  }

  @Selector()
  static status({ status }: AllTeamsStateModel) {
    return status;
  }

  ngxsOnInit(context: Context) {
    this.translate.onLangChange.subscribe(() => this.hold(context, context.getState().groups));
  }

  @Action(LoadGroupsForAllUsersPrograms)
  load(context: Context) {
    return this.api.getForAllPrograms().pipe(
      tap(groups => this.hold(context, groups ?? [])),
      followLoad(context, 'status'),
    );
  }

  @Action(HubRemoveGroups)
  remove(context: Context, { payload }: HubRemoveGroups) {
    this.replace(context, payload, []);
  }

  @Action(HubUpdateGroups)
  update(context: Context, { payload }: HubUpdateGroups) {
    if (payload?.length === 0) context.dispatch(new LoadGroupsForAllUsersPrograms());
    else this.replace(context, [], payload ?? []);
  }

  @Action(HubSynchronization)
  synchronize(context: Context, { payload }: HubSynchronization) {
    this.replace(context, payload?.removeGroupIds ?? [], payload?.groups ?? []);
  }

  private replace(context: Context, removedIds: number[], groups: Group[]) {
    const replacedIds = new Set([...removedIds, ...groups.map(({ id }) => id)]);
    if (!replacedIds.size) return;
    this.hold(context, [...context.getState().groups.filter(({ id }) => !replacedIds.has(id)), ...groups]);
  }

  private hold({ patchState }: Context, groups: Group[]) {
    patchState({ groups: groups.map(group => entitleGroup(group, this.translate)).sort(SortHelper.compareByNameFn) });
  }
}
