import type { ProgramUser } from '~/core/models/program-user';
import { AssignPopupHelper } from '~/shared/assign/assign-popup.helper';
import { selectAllState } from '~/shared/table/table-column';

export interface GroupMemberRow extends ProgramUser {
  roleName?: string;
  /** What a tile says under the name. */
  details: string[];
}

export function toMemberRows(members: readonly ProgramUser[], roleNames: ReadonlyMap<number, string>) {
  const seen = new Set<number>();
  return members
    .filter(({ id }) => !seen.has(id) && seen.add(id))
    .map((member): GroupMemberRow => {
      const roleName = roleNames.get(member.roleId);
      return { ...member, roleName, details: roleName ? [roleName] : [] };
    });
}

export function findMembers(rows: readonly GroupMemberRow[], search: string | null, roleIds: readonly number[]) {
  const found = search ? AssignPopupHelper.getFilteredUsers(rows, search) : rows;
  return roleIds.length ? found.filter(({ roleId }) => roleIds.includes(roleId)) : found;
}

export function toggleOne(selected: ReadonlySet<number>, personId: number) {
  return selected.has(personId) ? [...selected].filter(id => id !== personId) : [...selected, personId];
}

/** Adds all who are shown; when they are chosen already, nobody stays, shown or not. */
export function toggleAll(selected: ReadonlySet<number>, shown: readonly { id: number }[]) {
  return selectAllState(shown, selected) === 'all' ? [] : [...new Set([...selected, ...shown.map(({ id }) => id)])];
}

/** "Some" also when all who are chosen are hidden. */
export function checkIfAllSelected(selected: ReadonlySet<number>, shown: readonly { id: number }[]) {
  const state = selectAllState(shown, selected);
  return state === 'none' && selected.size ? 'some' : state;
}
