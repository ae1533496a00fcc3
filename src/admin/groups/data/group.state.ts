import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { UpdateFormValue } from '@ngxs/form-plugin';
import { Navigate } from '@ngxs/router-plugin';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { forkJoin, map, switchMap, tap } from 'rxjs';
import { changeMembers } from './change-members';
import { GroupApiService } from './group-api.service';
import { GroupsRoute, groupsPath } from './groups-route';
import { GroupsListState } from './groups-list.state';
import * as GroupsActions from './groups.actions';
import { Failures } from '~/core/api/failures';
import { hasNameOf, lookInList } from '~/core/api/look-in-list';
import { PendingSaves } from '~/core/api/pending-saves';
import { type Creation, SingleCreation } from '~/core/api/single-creation';
import { whileSame } from '~/core/api/while-same';
import { GroupKind } from '~/core/enums/people';
import { DatatableFilterValue } from '~/core/models/datatable-filter-value';
import { Group } from '~/core/models/group';
import { watchPlace } from '~/core/navigation/watch-place';
import { whilePageComes } from '~/core/navigation/while-page-comes';
import { LoadMembersOfCurrentTeam } from '~/core/session/current-team.actions';
import { CurrentTeamState } from '~/core/session/current-team.state';
import { CurrentUserState } from '~/core/session/current-user.state';
import { entitleGroup } from '~/core/session/entitle-group';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { OpenTeam } from '~/core/session/open-team';
import { changedFields } from '~/core/store/changed-fields';
import { type FormRecord, emptyFormRecord } from '~/core/store/form-record';
import { withListChanges } from '~/core/store/list-changes';
import { injectSuccessToast } from '~/core/toasts/success-toast';
import { HubUpdateGroups } from '~/hub/hub.actions';

export type GroupColumn = 'firstName' | 'lastName' | 'roleName' | 'email';

export interface GroupStateModel {
  currentGroup: Group | null;
  columns: GroupColumn[];
  /** Its items are the ids of roles. */
  filter: DatatableFilterValue;
  /** Of the group that is shown, or about to be created. */
  groupType: GroupKind;
  search: string | null;
  selectedUsers: number[] | null;
  groupForm: FormRecord<{ name: string }>;
}

type Context = StateContext<GroupStateModel>;

type NewGroup = Parameters<GroupApiService['createGroup']>[0];

const draft = 'new';

const defaults: GroupStateModel = {
  currentGroup: null,
  columns: ['firstName', 'lastName', 'roleName', 'email'],
  filter: new DatatableFilterValue(),
  groupType: GroupKind.Custom,
  search: null,
  selectedUsers: null,
  groupForm: emptyFormRecord,
};

/** The one group that is shown, edited or created. */
@State<GroupStateModel>({ name: 'group', defaults })
@Injectable()
export class GroupState implements NgxsOnInit {
  static readonly formPath = 'group.groupForm';

  private readonly api = inject(GroupApiService);
  private readonly creation = new SingleCreation<NewGroup, Group>();
  private readonly failures = inject(Failures);
  private readonly openTeam = inject(OpenTeam);
  private readonly router = inject(Router);
  private readonly saves = inject(PendingSaves);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly successToast = injectSuccessToast();
  private readonly teamId = () => this.store.selectSnapshot(CurrentUserState.currentTeamId);
  private readonly forgetTeam = forgetWithTeam(defaults);

  @Selector()
  static currentGroup({ currentGroup }: GroupStateModel) {
    return currentGroup;
  }

  @Selector()
  static userColumns({ columns }: GroupStateModel) {
    return columns;
  }

  @Selector()
  static filter({ filter }: GroupStateModel) {
    return filter;
  }

  @Selector()
  static groupType({ groupType }: GroupStateModel) {
    return groupType;
  }

  @Selector()
  static search({ search }: GroupStateModel) {
    return search;
  }

  @Selector()
  static selectedUsers({ selectedUsers }: GroupStateModel) {
    return selectedUsers;
  }

  ngxsOnInit(context: Context) {
    const { getState, patchState } = context;
    this.forgetTeam(context);
    this.translate.onLangChange.subscribe(() => {
      const { currentGroup } = getState();
      if (currentGroup?.groupType !== GroupKind.Program) return;
      patchState({ currentGroup: entitleGroup(currentGroup, this.translate) });
    });
  }

  @Action(GroupsActions.LoadGroup, { cancelUncompleted: true })
  onLoadGroup({ getState, patchState, dispatch }: Context, { groupId }: GroupsActions.LoadGroup) {
    return forkJoin([this.api.get(groupId), this.api.getAssigned(groupId)]).pipe(
      whileSame(this.teamId),
      whilePageComes(this.router),
      switchMap(([group, assign]) => {
        const currentGroup = entitleGroup(new Group({ ...group, personIds: assign?.personIds ?? [] }), this.translate);
        patchState({ currentGroup, groupType: currentGroup.id ? currentGroup.groupType : getState().groupType });
        return dispatch(new UpdateFormValue({ path: GroupState.formPath, value: { name: currentGroup.name ?? '' } }));
      }),
    );
  }

  /** While its page is open. Whoever was selected or taken out here stays so. */
  @Action(HubUpdateGroups)
  onUpdatedElsewhere({ getState, patchState, dispatch }: Context, { payload }: HubUpdateGroups) {
    const { currentGroup, selectedUsers } = getState();
    const latest = payload.find(({ id }) => id === currentGroup?.id);
    if (!latest || !selectedUsers) return;
    patchState({
      currentGroup: entitleGroup(latest, this.translate),
      selectedUsers: withListChanges(latest.personIds, currentGroup?.personIds, selectedUsers),
    });
    const memberIds = new Set(this.store.selectSnapshot(CurrentTeamState.members).map(({ id }) => id));
    if (latest.personIds.some(id => !memberIds.has(id))) dispatch(new LoadMembersOfCurrentTeam());
  }

  @Action(GroupsActions.CreateGroup)
  onCreateGroup({ getState }: Context) {
    const isHere = watchPlace(this.router);
    const { groupForm, selectedUsers, groupType } = getState();
    const group = { name: groupForm.model!.name!, personIds: selectedUsers, groupType };
    return this.create(group).pipe(
      this.failures.say('GROUPS.SAVE_FAILED'),
      whileSame(this.teamId),
      tap(({ id }) => {
        this.store.dispatch(this.successToast('TOASTR_NOTIFICATION.GROUP_CREATE'));
        this.showSaved(id, isHere());
      }),
    );
  }

  @Action(GroupsActions.UpdateGroup)
  onUpdateGroup({ getState, patchState, dispatch }: Context) {
    const isHere = watchPlace(this.router);
    const { currentGroup, groupForm, selectedUsers } = getState();
    const { id, personIds } = currentGroup!;
    const edits = changedFields(groupForm.model, currentGroup);
    const save = forkJoin([
      this.api.get(id).pipe(switchMap(({ name }) => this.api.update({ id, name, ...edits }))),
      changeMembers(this.api, id, personIds, selectedUsers ?? personIds),
    ]);
    return this.saves.count(save).pipe(
      this.failures.say('GROUPS.SAVE_FAILED'),
      tap(() => this.store.dispatch(this.successToast('TOASTR_NOTIFICATION.GROUP_SAVE'))),
      whileSame(() => getState().currentGroup?.id),
      tap(([{ name }, { personIds }]) => {
        patchState({ currentGroup: new Group({ ...currentGroup, name, personIds }) });
        this.showSaved(id, isHere());
        dispatch(new GroupsActions.ClearGroupSearch());
      }),
    );
  }

  @Action(GroupsActions.SetGroupFilter)
  onSetFilter({ patchState }: Context, { payload }: GroupsActions.SetGroupFilter) {
    patchState({ filter: new DatatableFilterValue({ items: payload.items ?? [] }) });
  }

  @Action(GroupsActions.SetGroupType)
  onSetGroupType({ patchState }: Context, { groupType }: GroupsActions.SetGroupType) {
    patchState({ groupType });
  }

  @Action(GroupsActions.SelectGroupUsers)
  onSelectUsers({ patchState }: Context, { payload }: GroupsActions.SelectGroupUsers) {
    patchState({ selectedUsers: payload });
  }

  @Action(GroupsActions.ClearGroupUsers)
  onClearGroupUsers({ patchState }: Context) {
    patchState({ selectedUsers: null });
  }

  @Action(GroupsActions.ClearCurrentGroup)
  onClearCurrentGroup({ patchState }: Context) {
    this.creation.forget(draft);
    patchState({ currentGroup: null });
  }

  @Action(GroupsActions.SetGroupSearch)
  onSetSearch({ patchState }: Context, { payload }: GroupsActions.SetGroupSearch) {
    patchState({ search: payload });
  }

  @Action(GroupsActions.ClearGroupSearch)
  onClearSearch({ patchState }: Context) {
    patchState({ search: null });
  }

  private create(group: NewGroup) {
    const creation: Creation<NewGroup, Group> = {
      ...lookInList(group, () => this.api.getList(), hasNameOf, this.store.selectSnapshot(GroupsListState.groups)),
      create: () => this.api.createGroup(group),
      update: ({ name, personIds }, stored) =>
        forkJoin([
          this.api.update({ id: stored.id, name }),
          this.api.updateAssigned({ id: stored.id, personIds: personIds ?? [] }),
        ]).pipe(map(() => stored)),
    };
    return this.creation.store(draft, group, creation, this.openTeam);
  }

  /** Whoever has left the editing page meanwhile stays where they went; the list there was read too early. */
  private showSaved(groupId: number, isHere: boolean) {
    this.store.dispatch(
      isHere ? new Navigate(groupsPath(GroupsRoute.GroupView, groupId)) : new GroupsActions.LoadGroups(),
    );
  }
}
