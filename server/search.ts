import { optional, read, text, whole } from './input';

/** What every searched list is asked with. */
export const readSearch = (body: unknown) =>
  read(body, {
    query: optional(text),
    sort: optional(text),
    direction: optional(text),
    skip: optional(whole),
    limit: optional(whole),
  });

export type Search = ReturnType<typeof readSearch>;

const collator = new Intl.Collator('en', { numeric: true, sensitivity: 'base' });

/** By the field that the search names; rows that are equal in it keep their order. */
export function sorted<T extends object>(rows: T[], { sort, direction }: Search, usual: keyof T & string) {
  const valueOf = (row: T) => String(row[(sort || usual) as keyof T] ?? '');
  const sign = direction === 'desc' ? -1 : 1;
  return [...rows].sort((one, other) => sign * collator.compare(valueOf(one), valueOf(other)));
}

/** Without a limit: all the rest. */
export const pageOf = <T>(rows: T[], { skip, limit }: Search) => rows.slice(skip ?? 0).slice(0, limit || undefined);
