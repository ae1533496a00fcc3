/**
 * A stored list, with what was added to and taken from it here. A list is saved whole: so whoever came and went
 * elsewhere meanwhile stays as they are.
 */
export function withListChanges<Item>(
  stored: readonly Item[] | null | undefined,
  opened: readonly Item[] | null | undefined,
  chosen: readonly Item[] | null | undefined,
  keyOf: (item: Item) => unknown = item => item,
): Item[] {
  const keysOf = (items: typeof stored) => new Set(items?.map(keyOf));
  const [storedKeys, openedKeys, chosenKeys] = [stored, opened, chosen].map(keysOf);
  const isRemoved = (item: Item) => openedKeys.has(keyOf(item)) && !chosenKeys.has(keyOf(item));
  const isAdded = (item: Item) => !openedKeys.has(keyOf(item)) && !storedKeys.has(keyOf(item));
  return [...(stored ?? []).filter(item => !isRemoved(item)), ...(chosen ?? []).filter(isAdded)];
}
