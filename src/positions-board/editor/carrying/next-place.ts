/** The number of the list that holds the whole team; those of the positions follow from 0. */
export const teamList = -1;

export interface Place {
  list: number;
  /** How many stand before it. */
  index: number;
}

/**
 * Where an arrow key leads whoever is carried: to another place of the list, or behind the last of another one.
 * `others` tells for each list, the team's first, how many stand on it besides them, or null when it refuses them.
 */
export function nextPlace(key: string, { list, index }: Place, others: readonly (number | null)[]): Place {
  const countOn = (list: number) => others[list - teamList];
  if (key === 'ArrowUp') return { list, index: Math.max(0, index - 1) };
  if (key === 'ArrowDown') return { list, index: Math.min(index + 1, countOn(list) ?? 0) };
  const step = key === 'ArrowRight' ? 1 : -1;
  let next = list + step;
  while (countOn(next) === null) next += step;
  const count = countOn(next);
  return count == null ? { list, index } : { list: next, index: count };
}
