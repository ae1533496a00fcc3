import { createSelector } from '@ngxs/store';
import { GroupsListState } from './groups-list.state';
import { GroupKind } from '~/core/enums/people';
import { AssignPopupHelper } from '~/shared/assign/assign-popup.helper';

const groups = createSelector([GroupsListState.groups], groups => AssignPopupHelper.getProcessedGroups(groups)!);

const ofKind = (kind: GroupKind) => createSelector([groups], all => all.filter(({ groupType }) => groupType === kind));

export class GroupListSelectors {
  /** All kinds together, in the order in which previous and next walk them. */
  static readonly groups = groups;
  static readonly customGroups = ofKind(GroupKind.Custom);
  static readonly teamGroups = ofKind(GroupKind.Program);
  static readonly roleGroups = ofKind(GroupKind.Role);
}
