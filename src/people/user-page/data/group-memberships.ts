import { GroupKind } from '~/core/enums/people';
import type { Group } from '~/core/models/group';
import type { ProgramUser } from '~/core/models/program-user';
import { AssignPopupHelper } from '~/shared/assign/assign-popup.helper';
import { GroupTile } from '~/shared/assign/group-tile';

export interface GroupLists {
  /** Every group of the team; the person's are `selected`. */
  groups: GroupTile[];
  groupsMembership: GroupTile[];
}

export type GroupWithMembers = GroupTile & { members: ProgramUser[] };

export const isCustom = ({ groupType }: GroupTile) => groupType === GroupKind.Custom;

export function listsOf(groups: Group[], personId: number): GroupLists {
  const own = groups.filter(({ personIds }) => personIds?.includes(personId));
  return {
    groups: AssignPopupHelper.getProcessedGroups(groups, { groupIds: own.map(({ id }) => id) }) ?? [],
    groupsMembership: AssignPopupHelper.getProcessedGroups(own) ?? [],
  };
}

/** `personIds` are those who stay in the group. */
export function afterLeaving({ groups, groupsMembership }: GroupLists, groupId: number, personIds: number[]) {
  const left = { personIds, details: AssignPopupHelper.groupTileDetails(personIds), selected: false, assigned: false };
  return {
    groups: groups.map(group => (group.id === groupId ? new GroupTile({ ...group, ...left }) : group)),
    groupsMembership: groupsMembership.filter(({ id }) => id !== groupId),
  };
}

export function withMembers(group: GroupTile, members: ProgramUser[]): GroupWithMembers {
  const personIds = new Set(group.personIds);
  return { ...group, members: members.filter(({ id }) => personIds.has(id)) };
}
