/**
 * What a form has that wasn't loaded. A record is saved whole: read anew and given only these fields, it undoes
 * nothing that others have saved meanwhile.
 */
export function changedFields<Fields extends object>(
  typed: Partial<Fields> | null | undefined,
  loaded: Partial<Fields> | null | undefined,
) {
  const textOf = (value: unknown) => JSON.stringify(value || null);
  const changes = Object.entries(typed ?? {}).filter(
    ([name, value]) => textOf(value) !== textOf(loaded?.[name as keyof Fields]),
  );
  return Object.fromEntries(changes) as Partial<Fields>;
}
