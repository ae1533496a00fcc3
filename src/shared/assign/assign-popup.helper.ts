import { AccessLevel } from './access-level';
import { GroupTile } from './group-tile';
import { GroupKind } from '~/core/enums/people';
import { compareNames } from '~/core/helpers/compare-names';
import { isFound } from '~/core/helpers/name-search';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import type { Assign } from '~/core/models/assign';
import type { Group } from '~/core/models/group';
import type { LibraryFileSharing } from '~/core/models/library-file-sharing';
import { MemberTileModel } from '~/core/models/member-tile-model';
import type { SearchModel } from '~/core/models/search-model';
import type { TileModel } from '~/core/models/tile-model';

type Missing = null | undefined;
type Search = Partial<SearchModel> | Missing;
type Assignment = Partial<Assign> | Missing;
type Sharing = Partial<LibraryFileSharing> | Missing;
type GroupPeople = Pick<Group, 'id' | 'personIds'>;

interface Named {
  name?: string;
  firstName?: string;
  lastName?: string;
}

interface Member extends Named {
  id: number;
  photo?: string;
  roleId?: number;
  email?: string;
}

/** Makes the tiles of an assign sheet, finds among them and counts them. */
export class AssignPopupHelper {
  static membersFilter<T extends MemberTileModel>(members: readonly T[], search: Search) {
    return AssignPopupHelper.membersFilterByTerm(AssignPopupHelper.membersFilterByRole(members, search), search);
  }

  static membersFilterByEmail<T extends MemberTileModel>(members: readonly T[], search: Search) {
    const found = AssignPopupHelper.membersFilterByRole(members, search);
    return search?.query ? found.filter(({ email }) => isFound(search.query, email)) : found;
  }

  static membersFilterByTerm<T extends Named>(members: readonly T[], search: Search) {
    return search?.query ? members.filter(member => AssignPopupHelper.getItemFilter(member, search)) : members;
  }

  static membersFilterByRole<T extends MemberTileModel>(members: readonly T[], search: Search) {
    const roleIds = new Set(search?.filter);
    return roleIds.size ? members.filter(({ roleId }) => roleIds.has(roleId!)) : members;
  }

  /** A group has no role: with a filter of roles none is left. */
  static groupsFilter<T extends TileModel>(groups: readonly T[], search: Search): readonly T[] {
    if (search?.filter?.length) return [];
    return search?.query ? groups.filter(({ name }) => isFound(search.query, name)) : groups;
  }

  static getItemFilter({ name, firstName, lastName }: Named, search: Search) {
    return isFound(search?.query, name, firstName, lastName);
  }

  static getFilteredUsers<T extends Named>(users: readonly T[], text: string) {
    return users.filter(({ name, firstName, lastName }) => isFound(text, name, firstName, lastName));
  }

  static groupTileDetails(personIds: readonly number[] | Missing) {
    const count = personIds?.length;
    if (!count) return ['No Members'];
    return [`${count} ${count === 1 ? 'Member' : 'Members'}`];
  }

  static isGroupAssigned(assign: Assignment, groupId: number) {
    return !!assign?.groupIds?.includes(groupId);
  }

  /** By themselves, or with one of the groups. */
  static isMemberAssigned(assign: Assignment, personId: number, groups?: readonly GroupPeople[] | Missing) {
    if (assign?.personIds?.includes(personId)) return true;
    return !!groups?.some(
      ({ id, personIds }) => AssignPopupHelper.isGroupAssigned(assign, id) && personIds?.includes(personId),
    );
  }

  static getProcessedGroups(groups: readonly Group[] | Missing, assign?: Assignment, excludedPersonId?: number) {
    if (!groups) return null;
    return groups
      .map(group => {
        const isAssigned = AssignPopupHelper.isGroupAssigned(assign, group.id);
        return new GroupTile({
          ...groupTile(group, excludedPersonId),
          name: (group.groupType === GroupKind.Role && group.roleName) || group.name,
          selected: isAssigned,
          assigned: isAssigned,
        });
      })
      .sort(AssignPopupHelper.compareByNameFn);
  }

  static getProcessedMembers(
    members: readonly Member[] | Missing,
    assign: Assignment,
    groups?: readonly GroupPeople[] | Missing,
    excludedPersonId?: number,
  ) {
    if (!members) return null;
    return members
      .filter(({ id }) => id !== excludedPersonId)
      .map(member => {
        const isAssigned = AssignPopupHelper.isMemberAssigned(assign, member.id, groups);
        return new MemberTileModel({ ...memberTile(member), selected: isAssigned, assigned: isAssigned });
      });
  }

  static getProcessedSharedGroups(groups: readonly Group[] | Missing, sharing: Sharing) {
    if (!groups) return null;
    const { groupIds } = everyAccess(sharing);
    return groups
      .map(
        group =>
          new GroupTile({
            ...groupTile(group),
            selected: groupIds.includes(group.id),
            accessLevel: AssignPopupHelper.setGroupAccessLevel(sharing?.editAccess?.groupIds, group.id),
          }),
      )
      .sort(AssignPopupHelper.compareByNameFn);
  }

  /** The owner cannot be chosen. */
  static getProcessedSharedMembers(
    members: readonly Member[] | Missing,
    sharing: Sharing,
    groups?: readonly GroupPeople[] | Missing,
  ) {
    if (!members) return null;
    const access = everyAccess(sharing);
    return members.map(
      member =>
        new MemberTileModel({
          ...memberTile(member),
          selected: AssignPopupHelper.isMemberAssigned(access, member.id, groups),
          assigned: member.id === sharing?.ownerId,
          accessLevel: AssignPopupHelper.setMemberAccessLevel(sharing?.editAccess, member.id, groups),
        }),
    );
  }

  static setGroupAccessLevel(editGroupIds: readonly number[] | Missing, groupId: number) {
    return editGroupIds?.includes(groupId) ? AccessLevel.Delete : AccessLevel.View;
  }

  static setMemberAccessLevel(editAccess: Assignment, personId: number, groups?: readonly GroupPeople[] | Missing) {
    const canEdit = AssignPopupHelper.isMemberAssigned(editAccess, personId, groups);
    return canEdit ? AccessLevel.Delete : AccessLevel.View;
  }

  /** The group "team" comes first, whatever the language. */
  static compareByNameFn(a: Named, b: Named) {
    const isTeam = ({ name }: Named) => Number(name?.toLowerCase() === 'team');
    return isTeam(b) - isTeam(a) || compareNames(a.name, b.name);
  }

  /** Nobody counts twice. */
  static getAssignedUsersCount(groups: readonly GroupTile[] | Missing, members: readonly TileModel[] | Missing) {
    const chosenGroups = groups?.filter(({ selected }) => selected) ?? [];
    const chosenMembers = members?.filter(({ selected }) => selected) ?? [];
    return new Set([...chosenMembers.map(({ id }) => id), ...chosenGroups.flatMap(({ personIds }) => personIds ?? [])])
      .size;
  }
}

function groupTile({ id, name, personIds, groupType }: Group, excludedPersonId?: number): Partial<GroupTile> {
  const people = (personIds ?? []).filter(personId => personId !== excludedPersonId);
  return { id, name, personIds: people, details: AssignPopupHelper.groupTileDetails(people), groupType };
}

function memberTile(member: Member): Partial<MemberTileModel> {
  const { id, photo, roleId, email, firstName, lastName } = member;
  return { id, name: PersonNameHelper.getFullname(member), photo, roleId, email, firstName, lastName };
}

function everyAccess(sharing: Sharing) {
  const { viewAccess, editAccess } = sharing ?? {};
  return {
    groupIds: [...(viewAccess?.groupIds ?? []), ...(editAccess?.groupIds ?? [])],
    personIds: [...(viewAccess?.personIds ?? []), ...(editAccess?.personIds ?? [])],
  };
}
