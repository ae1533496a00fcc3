/** Returns the entry before or after the one with the given id. The first entry follows the last one. */
export function findAdjacentEntry<Entry extends { id: number }>(list: readonly Entry[], id: number, step: -1 | 1) {
  const index = list.findIndex(entry => entry.id === id) + step;
  return list[index < 0 ? list.length - 1 : index % list.length];
}
