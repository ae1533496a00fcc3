/** The group before or after the given one; the ends of the list meet. */
export function neighbourGroup<Item extends { id: number }>(groups: readonly Item[], groupId: number, step: -1 | 1) {
  if (groups.length < 2) return undefined;
  const index = groups.findIndex(({ id }) => id === groupId) + step;
  return index < 0 ? groups.at(-1) : (groups[index] ?? groups[0]);
}
