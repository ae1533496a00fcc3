/** Follows a dotted path from an item; the first value that leads nowhere is the answer. */
export function valueAt(item: unknown, path: string): unknown {
  return path
    .split('.')
    .reduce<unknown>((value, name) => (value ? (value as Record<string, unknown>)[name] : value), item);
}
