/**
 * Applies the user's additions and removals to the latest stored list. Saving the user's own copy of the list would
 * undo the changes of other users.
 *
 * @param stored The latest version on the server.
 * @param original The version that the user has started from.
 * @param edited The user's version.
 */
export function mergeEditsIntoList<Item>(
  stored: readonly Item[] | null | undefined,
  original: readonly Item[] | null | undefined,
  edited: readonly Item[] | null | undefined,
  keyOf: (item: Item) => unknown = item => item,
): Item[] {
  const keysOf = (items: typeof stored) => new Set(items?.map(keyOf));
  const [storedKeys, originalKeys, editedKeys] = [stored, original, edited].map(keysOf);
  const isRemoved = (item: Item) => originalKeys.has(keyOf(item)) && !editedKeys.has(keyOf(item));
  const isAdded = (item: Item) => !originalKeys.has(keyOf(item)) && !storedKeys.has(keyOf(item));
  return [...(stored ?? []).filter(item => !isRemoved(item)), ...(edited ?? []).filter(isAdded)];
}
