export type Query = Record<string, string | number | boolean | null | undefined>;

/** The path with its query, in the given order: values are encoded, absent ones left out. */
export function withQuery(path: string, query: Query) {
  const pairs = Object.entries(query).flatMap(([key, value]) =>
    value === null || value === undefined ? [] : `${key}=${encodeURIComponent(value)}`,
  );
  return pairs.length ? `${path}?${pairs.join('&')}` : path;
}
