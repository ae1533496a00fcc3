import { AccessLevel } from './access-level';
import type { GroupTile } from './group-tile';
import { Assign } from '~/core/models/assign';
import { LibraryFileSharing } from '~/core/models/library-file-sharing';
import type { MemberTileModel } from '~/core/models/member-tile-model';

/** Who is chosen in an assign sheet: in all of it, whatever a search has left to see. */
export interface Choice {
  allMembers: readonly MemberTileModel[];
  allGroups: readonly GroupTile[];
  selectedUserIds: ReadonlySet<number>;
  selectedGroupIds: ReadonlySet<number>;
  /** Who had been chosen before a group brought them too, with what they might do. */
  ownLevels: ReadonlyMap<number, AccessLevel>;
}

/** The tiles that a search has left. */
export interface Listed {
  members: readonly MemberTileModel[];
  groups: readonly GroupTile[];
}

type GroupPeople = Pick<GroupTile, 'id' | 'personIds' | 'accessLevel'>;

export const emptyChoice: Choice = {
  allMembers: [],
  allGroups: [],
  selectedUserIds: new Set(),
  selectedGroupIds: new Set(),
  ownLevels: new Map(),
};

/** The people of the chosen groups, each with the highest level that one of these gives. */
export function levelsByGroup(
  { allGroups, selectedGroupIds }: Pick<Choice, 'allGroups' | 'selectedGroupIds'>,
  otherGroups: readonly GroupPeople[] = [],
) {
  const levels = new Map<number, AccessLevel>();
  const chosenGroups = [...allGroups, ...otherGroups].filter(({ id }) => selectedGroupIds.has(id));
  for (const { personIds, accessLevel = AccessLevel.NoAccess } of chosenGroups)
    for (const id of personIds ?? []) levels.set(id, Math.max(accessLevel, levels.get(id) ?? AccessLevel.NoAccess));
  return levels;
}

/** People come one by one only when no chosen group brings them. */
export function assignResult(choice: Choice) {
  const levels = levelsByGroup(choice);
  return new Assign({
    groupIds: [...choice.selectedGroupIds],
    personIds: [...choice.selectedUserIds].filter(id => !levels.has(id)),
  });
}

/** People come one by one also when they may do more than their groups. */
export function shareResult(choice: Choice) {
  return new LibraryFileSharing({
    editAccess: accessOf(choice, AccessLevel.Delete),
    viewAccess: accessOf(choice, AccessLevel.View),
  });
}

function accessOf(choice: Choice, level: AccessLevel) {
  const { allMembers, allGroups, selectedUserIds, selectedGroupIds } = choice;
  const levels = levelsByGroup(choice);
  const groups = allGroups.filter(({ id, accessLevel }) => accessLevel === level && selectedGroupIds.has(id));
  const members = allMembers.filter(
    ({ id, accessLevel }) =>
      accessLevel === level && selectedUserIds.has(id) && level > (levels.get(id) ?? AccessLevel.NoAccess),
  );
  return new Assign({ groupIds: groups.map(({ id }) => id), personIds: members.map(({ id }) => id) });
}
