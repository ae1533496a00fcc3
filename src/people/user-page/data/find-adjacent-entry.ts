/**
 * Returns the entry before or after the one with the id. After the last entry comes the first one, and vice versa. If
 * no entry has the id, returns the first one for step 1, and the last one for step -1.
 */
export function findAdjacentEntry<Entry extends { id: number }>(list: readonly Entry[], id: number, step: -1 | 1) {
  const index = list.findIndex(entry => entry.id === id) + step;
  return list[index < 0 ? list.length - 1 : index % list.length];
}
