import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, Selector, State, type StateContext, Store } from '@ngxs/store';
import { tap } from 'rxjs';
import { AdminkelPersonApiService } from './adminkel-person-api.service';
import * as GroupMembershipActions from './group-membership.actions';
import { type GroupLists, type GroupWithMembers, afterLeaving, listsOf, withMembers } from './group-memberships';
import * as UserContactsActions from './user-contacts.actions';
import { changeMembers } from '~/admin/groups/data/change-members';
import { GroupApiService } from '~/admin/groups/data/group-api.service';
import { Failures } from '~/core/api/failures';
import { PendingSaves } from '~/core/api/pending-saves';
import { RecordRequests } from '~/core/api/record-requests';
import { whileSame } from '~/core/api/while-same';
import type { Group } from '~/core/models/group';
import { askForTeam } from '~/core/session/ask-for-team';
import { CurrentTeamState } from '~/core/session/current-team.state';
import { CurrentUserState } from '~/core/session/current-user.state';
import { entitleGroup } from '~/core/session/entitle-group';
import { OpenTeam } from '~/core/session/open-team';
import { withListChanges } from '~/core/store/list-changes';

export interface GroupMembershipStateModel extends GroupLists {
  /** Whose memberships these are. */
  personId: number | null;
  hasFailed: boolean;
  selectedGroup: GroupWithMembers | null;
}

type Context = StateContext<GroupMembershipStateModel>;

const defaults: GroupMembershipStateModel = {
  personId: null,
  hasFailed: false,
  groups: [],
  groupsMembership: [],
  selectedGroup: null,
};

@State({ name: 'groupMembership', defaults })
@Injectable()
export class GroupMembershipState {
  private readonly api = inject(AdminkelPersonApiService);
  private readonly groupApi = inject(GroupApiService);
  private readonly failures = inject(Failures);
  private readonly openTeam = inject(OpenTeam);
  private readonly saves = inject(PendingSaves);
  private readonly store = inject(Store);
  private readonly translate = inject(TranslateService);
  private readonly requests = new RecordRequests();

  @Selector()
  static personId({ personId }: GroupMembershipStateModel) {
    return personId;
  }

  @Selector()
  static hasFailed({ hasFailed }: GroupMembershipStateModel) {
    return hasFailed;
  }

  @Selector()
  static groups({ groups }: GroupMembershipStateModel) {
    return groups;
  }

  @Selector()
  static groupsMembership({ groupsMembership }: GroupMembershipStateModel) {
    return groupsMembership;
  }

  @Selector()
  static selectedGroup({ selectedGroup }: GroupMembershipStateModel) {
    return selectedGroup;
  }

  @Action(GroupMembershipActions.LoadListWithMembers, { cancelUncompleted: true })
  onLoadListWithMembers(
    { setState }: Context,
    { currentUserId: personId }: GroupMembershipActions.LoadListWithMembers,
  ) {
    return askForTeam(this.store, () => this.groupApi.getList()).pipe(
      tap({
        next: groups => setState({ ...defaults, personId, ...this.lists(groups, personId) }),
        error: () => setState({ ...defaults, personId, hasFailed: true }),
      }),
    );
  }

  @Action(GroupMembershipActions.RemoveGroupMemberships)
  onRemoveGroupMemberships(context: Context, { userId, groupId }: GroupMembershipActions.RemoveGroupMemberships) {
    const group = context.getState().groups.find(({ id }) => id === groupId);
    if (!group) return;
    const personIds = (group.personIds ?? []).filter(id => id !== userId);
    return this.saves.count(changeMembers(this.groupApi, groupId, [userId], [])).pipe(
      this.failures.say('USER.GROUPS_NOT_SAVED'),
      whileSame(() => context.getState().personId),
      tap(() => this.show(context, afterLeaving(context.getState(), groupId, personIds))),
    );
  }

  /** The team's group and the role's are not the staff's to choose: they stay. */
  @Action(GroupMembershipActions.UpdateUserGroups)
  onUpdateUserGroups(context: Context, { model }: GroupMembershipActions.UpdateUserGroups) {
    const { memberId, formerIds, groupIds } = model;
    // The save may have to wait for its turn.
    const whileInTeam = whileSame<Group[]>(() => this.store.selectSnapshot(CurrentUserState.currentTeamId));
    const send = (groups: Group[] | null) => {
      const stored = (groups ?? []).filter(({ personIds }) => personIds?.includes(memberId)).map(({ id }) => id);
      return this.api.updateUserGroups({ id: memberId, featureIds: withListChanges(stored, formerIds, groupIds) });
    };
    const save = () => this.openTeam.sendTo(send, this.groupApi.getList().pipe(whileInTeam));
    return this.requests.save(memberId, save).pipe(
      this.failures.say('USER.GROUPS_NOT_SAVED'),
      whileSame(() => context.getState().personId),
      tap(groups => this.show(context, this.lists(groups, memberId))),
    );
  }

  @Action(GroupMembershipActions.SelectGroup)
  onSelectGroup({ getState, patchState, dispatch }: Context, { groupId }: GroupMembershipActions.SelectGroup) {
    if (!groupId || groupId === getState().selectedGroup?.id) {
      return dispatch(new GroupMembershipActions.UnselectGroup());
    }
    patchState({ selectedGroup: this.membership(getState(), groupId) });
    return dispatch(new UserContactsActions.UnselectContact());
  }

  @Action(GroupMembershipActions.UnselectGroup)
  onUnselectGroup({ patchState }: Context) {
    patchState({ selectedGroup: null });
  }

  private lists(groups: Group[] | null, personId: number) {
    const entitled = (groups ?? []).map(group => entitleGroup(group, this.translate));
    return listsOf(entitled, personId);
  }

  /** A group that the person has left leaves the side panel too. */
  private show({ getState, patchState }: Context, lists: GroupLists) {
    patchState({ ...lists, selectedGroup: this.membership(lists, getState().selectedGroup?.id) });
  }

  private membership({ groupsMembership }: GroupLists, groupId?: number) {
    const group = groupsMembership.find(({ id }) => id === groupId);
    return group ? withMembers(group, this.store.selectSnapshot(CurrentTeamState.members)) : null;
  }
}
