/** The entry before or after the one with the id, round the ends. From outside the list, its last or its first. */
export function neighbourOf<Entry extends { id: number }>(list: readonly Entry[], id: number, step: -1 | 1) {
  const index = list.findIndex(entry => entry.id === id) + step;
  return list[index < 0 ? list.length - 1 : index % list.length];
}
