/** Index of the list with all team members. The indexes of the positions on the board start at 0. */
export const teamListIndex = -1;

export interface ListPlace {
  /** `teamListIndex` for the list of team members, or the index of a position such as "Goalkeeper". */
  list: number;
  /** Number of people before this place. */
  index: number;
}

/**
 * Returns the place to which an arrow key moves a person. `otherPeopleCounts` contains the number of other people in
 * each list, or null if the person can't be moved to the list.
 */
export function getPlaceAfterArrowKey(
  key: string,
  { list, index }: ListPlace,
  otherPeopleCounts: readonly (number | null)[],
): ListPlace {
  const getCount = (list: number) => otherPeopleCounts[list - teamListIndex];
  if (key === 'ArrowUp') return { list, index: Math.max(0, index - 1) };
  if (key === 'ArrowDown') return { list, index: Math.min(index + 1, getCount(list) ?? 0) };
  const step = key === 'ArrowRight' ? 1 : -1;
  let nextList = list + step;
  // Skip the lists to which the person can't be moved.
  while (getCount(nextList) === null) nextList += step;
  const count = getCount(nextList);
  const hasNextList = count != null;
  return hasNextList ? { list: nextList, index: count } : { list, index };
}
