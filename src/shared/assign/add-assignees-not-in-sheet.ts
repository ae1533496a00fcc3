import { Assign } from '~/core/models/assign';

export interface SheetContents {
  userId?: number | null;
  /** Ids of all people whom the user could select. */
  listedIds: ReadonlySet<number>;
  /** The groups that the user could select. */
  groups: readonly { id: number; personIds?: number[] }[];
}

/**
 * Adds the people and groups that were already assigned, but that the bottom sheet doesn't list. Otherwise saving would
 * remove them.
 */
export function addAssigneesNotInSheet(
  chosen: Assign,
  { personIds = [], groupIds = [] }: Partial<Assign>,
  { userId, listedIds, groups }: SheetContents,
) {
  const listedGroupIds = new Set(groups.map(({ id }) => id));
  const unlistedGroupIds = groupIds.filter(id => !listedGroupIds.has(id));
  const deselectedGroups = groups.filter(({ id }) => groupIds.includes(id) && !chosen.groupIds.includes(id));
  // If the user has deselected a group, the members of this group are removed too.
  const removedPersonIds = new Set(deselectedGroups.flatMap(group => group.personIds ?? []));
  const unlistedPersonIds = personIds.filter(id => id !== userId && !listedIds.has(id) && !removedPersonIds.has(id));
  return new Assign({
    groupIds: [...new Set([...chosen.groupIds, ...unlistedGroupIds])],
    personIds: [...new Set([...chosen.personIds, ...unlistedPersonIds])],
  });
}
