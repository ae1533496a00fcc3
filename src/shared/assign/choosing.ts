import { AccessLevel } from './access-level';
import type { AssignPopupData } from './assign-popup-data';
import { type Choice, type Listed, levelsByGroup } from './choice';
import type { GroupTile } from './group-tile';
import type { Group } from '~/core/models/group';
import type { MemberTileModel } from '~/core/models/member-tile-model';

// People are chosen with their group, and a group is let go as soon as one of its people is. Whoever had been chosen
// before a group stays when it is let go.

export interface ChoiceRules {
  /** What new choices may do; only a share asks for it. */
  accessLevel: AccessLevel;
  /** Whoever is assigned already stays assigned. */
  isAssignedLocked?: boolean;
  isMultipleChoiceNotAllowed?: boolean;
  /** A group of another team can be chosen without having a tile. */
  groupsFromAllPrograms?: readonly Group[];
}

type Tile = MemberTileModel | GroupTile;
type Levels = ReadonlyMap<number, AccessLevel>;

/** Takes up the tiles that a sheet is given; what was chosen before stays chosen. */
export function startChoice(before: Choice, { members, groups, assigned, showShareAccess }: AssignPopupData) {
  const allGroups = (groups ?? []).map(group => ({ ...group }));
  const selectedGroupIds = join(before.selectedGroupIds, assigned?.groupIds, selectedIds(groups));
  const levels = levelsByGroup({ allGroups, selectedGroupIds });
  const allMembers = (members ?? []).map(member => ({ ...member }));
  // Whoever owns what is shared needs no share, though a group may have brought one.
  const sharers = members?.filter(({ assigned }) => !(showShareAccess && assigned));
  const selectedUserIds = join(before.selectedUserIds, selectedIds(sharers));
  const newcomers = new Map([...levels].filter(([id]) => !selectedUserIds.has(id)));
  return chooseMembers({ ...before, allMembers, allGroups, selectedUserIds, selectedGroupIds }, newcomers);
}

export function toggleGroup(choice: Choice, group: GroupTile, rules: ChoiceRules) {
  if (choice.selectedGroupIds.has(group.id)) return releaseGroups(choice, [group], rules);
  const chosen = chooseGroups(choice, [group], rules);
  const people = new Set(group.personIds);
  return chooseMembers(chosen, new Map([...levelsByGroup(chosen)].filter(([id]) => people.has(id))));
}

export function toggleMember(choice: Choice, { id }: MemberTileModel, rules: ChoiceRules) {
  if (choice.selectedUserIds.has(id)) return releaseMembers(choice, [id], rules);
  const others = rules.isMultipleChoiceNotAllowed ? releaseMembers(choice, choice.selectedUserIds, rules) : choice;
  return chooseMembers(others, new Map([[id, rules.accessLevel]]));
}

/** Locked tiles stay as they are. */
export function toggleAll(choice: Choice, { members, groups }: Listed, isChosen: boolean, rules: ChoiceRules) {
  const isFree = (tile: Tile) => !isLocked(tile, rules);
  const listed = { members: members.filter(isFree), groups: groups.filter(isFree) };
  return isChosen ? chooseAll(choice, listed, rules) : releaseAll(choice, listed, rules);
}

/** Of all that can be chosen nothing is left. */
export function areAllChosen(choice: Choice, { members, groups }: Listed, rules: ChoiceRules) {
  const { selectedUserIds, selectedGroupIds } = choice;
  const left = [
    ...members.filter(({ id }) => !selectedUserIds.has(id)),
    ...groups.filter(({ id }) => !selectedGroupIds.has(id)),
  ];
  return left.length < members.length + groups.length && left.every(tile => isLocked(tile, rules));
}

/** Whoever gets a level of their own leaves their groups; the others of these stay chosen one by one. */
export function changeLevel(choice: Choice, { id }: MemberTileModel, level: AccessLevel, rules: ChoiceRules) {
  return chooseMembers(releaseGroupsOf(choice, [id], rules), new Map([[id, level]]));
}

export function isLocked({ disabled, assigned }: Tile, { isAssignedLocked }: Partial<ChoiceRules>) {
  return !!disabled || (!!isAssignedLocked && !!assigned);
}

/** Whoever is chosen already keeps their level, unless a new group gives them a higher one. */
function chooseAll(choice: Choice, { members, groups }: Listed, rules: ChoiceRules) {
  const newGroups = groups.filter(({ id }) => !choice.selectedGroupIds.has(id));
  const brought = join(newGroups.flatMap(({ personIds }) => personIds ?? []));
  const listed = join(idsOf(members));
  const joining = choice.allMembers.filter(member => {
    const { id, accessLevel } = member;
    if (isLocked(member, rules)) return false;
    if (choice.selectedUserIds.has(id)) return brought.has(id) && accessLevel! < rules.accessLevel;
    return brought.has(id) || listed.has(id);
  });
  const levels = new Map(joining.map(({ id }) => [id, rules.accessLevel]));
  return chooseMembers(chooseGroups(choice, newGroups, rules), levels);
}

/** Whoever belongs to a locked group stays with it. */
function releaseAll(choice: Choice, { members, groups }: Listed, rules: ChoiceRules) {
  const lockedGroups = choice.allGroups.filter(group => isLocked(group, rules));
  const held = levelsByGroup({ ...choice, allGroups: lockedGroups });
  const people = idsOf(members).filter(id => !held.has(id));
  return releaseMembers(releaseGroups(choice, groups, rules), people, rules);
}

function chooseGroups(choice: Choice, groups: readonly GroupTile[], rules: ChoiceRules): Choice {
  const ids = idsOf(groups);
  return {
    ...choice,
    allGroups: withLevels(choice.allGroups, new Map(ids.map(id => [id, rules.accessLevel]))),
    selectedGroupIds: join(choice.selectedGroupIds, ids),
    ownLevels: ownLevels(choice, rules),
  };
}

/** Of whoever is chosen without a group, or may do more than theirs. */
function ownLevels(choice: Choice, { groupsFromAllPrograms }: ChoiceRules): Levels {
  const levels = new Map(choice.ownLevels);
  const byGroup = levelsByGroup(choice, groupsFromAllPrograms);
  for (const { id, accessLevel = AccessLevel.NoAccess } of choice.allMembers)
    if (choice.selectedUserIds.has(id) && !(accessLevel <= byGroup.get(id)!)) levels.set(id, accessLevel);
  return levels;
}

function chooseMembers(choice: Choice, levels: Levels): Choice {
  const ids = idsOf(choice.allMembers).filter(id => levels.has(id));
  return {
    ...choice,
    allMembers: withLevels(choice.allMembers, levels),
    selectedUserIds: join(choice.selectedUserIds, ids),
  };
}

/** Their people go too, unless another group or a choice of their own holds them: then they keep what that allows. */
function releaseGroups(choice: Choice, groups: readonly GroupTile[], rules: ChoiceRules): Choice {
  const selectedGroupIds = without(choice.selectedGroupIds, idsOf(groups));
  const lost = levelsByGroup({ ...choice, allGroups: groups });
  const byOthers = levelsByGroup({ ...choice, selectedGroupIds }, rules.groupsFromAllPrograms);
  const held = new Map([...ownLevels(choice, rules), ...byOthers]);
  const people = choice.allMembers.filter(({ id }) => lost.has(id));
  const leaving = people.filter(({ id }) => !held.has(id));
  const lowered = people.filter(({ id, accessLevel }) => held.has(id) && !(accessLevel! > lost.get(id)!));
  return {
    ...choice,
    allMembers: withLevels(choice.allMembers, new Map(lowered.map(({ id }) => [id, held.get(id)!]))),
    selectedGroupIds,
    selectedUserIds: without(choice.selectedUserIds, idsOf(leaving)),
  };
}

function releaseMembers(choice: Choice, ids: Iterable<number>, rules: ChoiceRules): Choice {
  const gone = new Set(ids);
  return {
    ...releaseGroupsOf(choice, gone, rules),
    selectedUserIds: without(choice.selectedUserIds, gone),
    ownLevels: new Map([...choice.ownLevels].filter(([id]) => !gone.has(id))),
  };
}

function releaseGroupsOf(choice: Choice, personIds: Iterable<number>, rules: ChoiceRules): Choice {
  const people = new Set(personIds);
  const groups = [...choice.allGroups, ...(rules.groupsFromAllPrograms ?? [])];
  const theirs = groups.filter(({ personIds }) => personIds?.some(id => people.has(id)));
  return { ...choice, selectedGroupIds: without(choice.selectedGroupIds, idsOf(theirs)) };
}

function withLevels<T extends Tile>(tiles: readonly T[], levels: Levels) {
  return tiles.map(tile => (levels.has(tile.id) ? { ...tile, accessLevel: levels.get(tile.id) } : tile));
}

function idsOf(tiles: readonly { id: number }[]) {
  return tiles.map(({ id }) => id);
}

function selectedIds(tiles: readonly Tile[] | null | undefined) {
  return idsOf((tiles ?? []).filter(({ selected }) => selected));
}

function join(ids: Iterable<number>, ...others: (readonly number[] | undefined)[]): ReadonlySet<number> {
  return new Set([...ids, ...others.flatMap(ids => ids ?? [])]);
}

function without(ids: Iterable<number>, removed: Iterable<number>): ReadonlySet<number> {
  const gone = new Set(removed);
  return new Set([...ids].filter(id => !gone.has(id)));
}
