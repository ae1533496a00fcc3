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

/** Adds all who are shown, or lets them go when they are chosen already; whoever a search hides stays as they are. */
export function toggleAll(selected: ReadonlySet<number>, shown: readonly { id: number }[]) {
  const ids = new Set(shown.map(({ id }) => id));
  return selectAllState(shown, selected) === 'all'
    ? [...selected].filter(id => !ids.has(id))
    : [...new Set([...selected, ...ids])];
}

/** "Some" also when all who are chosen are hidden. */
export function checkIfAllSelected(selected: ReadonlySet<number>, shown: readonly { id: number }[]) {
  const state = selectAllState(shown, selected);
  return state === 'none' && selected.size ? 'some' : state;
}
