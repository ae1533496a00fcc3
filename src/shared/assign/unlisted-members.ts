import { Assign } from '~/core/models/assign';

export interface SheetContents {
  userId?: number | null;
  /** Everybody who had a tile, in whichever team. */
  listedIds: ReadonlySet<number>;
  /** Those that had a tile. */
  groups: readonly { id: number; personIds?: number[] }[];
}

/** Nobody is thrown out for being unknown to the sheet: who had no tile leaves only with a group. */
export function withUnlistedMembers(
  chosen: Assign,
  { personIds = [], groupIds = [] }: Partial<Assign>,
  { userId, listedIds, groups }: SheetContents,
) {
  const listedGroupIds = new Set(groups.map(({ id }) => id));
  const dropped = groups.filter(({ id }) => groupIds.includes(id) && !chosen.groupIds.includes(id));
  const leaving = new Set(dropped.flatMap(group => group.personIds ?? []));
  const people = personIds.filter(id => id !== userId && !listedIds.has(id) && !leaving.has(id));
  return new Assign({
    groupIds: [...new Set([...chosen.groupIds, ...groupIds.filter(id => !listedGroupIds.has(id))])],
    personIds: [...new Set([...chosen.personIds, ...people])],
  });
}
