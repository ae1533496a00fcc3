import type { Direction } from './library.token';

export { putLast as upsert } from '~/core/store/list-operators';

export interface Order {
  sort?: string;
  direction: Direction;
}

export function removeByIds(ids: number[]) {
  const removed = new Set(ids);
  return <T extends { id: number }>(list: readonly T[]) => list.filter(({ id }) => !removed.has(id));
}

/** By the field's raw values, a missing one lowest; equals keep their order. */
export function sort({ sort: field, direction }: Order) {
  const sign = direction === 'asc' ? 1 : -1;
  return <T>(list: readonly T[]) =>
    field ? [...list].sort((a, b) => sign * compare(a[field as keyof T], b[field as keyof T])) : [...list];
}

/** Those with the ids keep their order among themselves. */
export function moveToFront(ids: number[]) {
  return <T extends { id: number }>(list: readonly T[]) => [
    ...list.filter(({ id }) => ids.includes(id)),
    ...removeByIds(ids)(list),
  ];
}

/** The list's end gives way, so that it holds no more than `max`. */
export function putFirst<T extends { id: number }>(items: T[], max: number) {
  return (list: readonly T[]) => [...items, ...removeByIds(idsOf(items))(list)].slice(0, max);
}

export function idsOf(list: readonly { id: number }[]) {
  return list.map(({ id }) => id);
}

function compare<Value>(a: Value, b: Value) {
  if (a == null || b == null) return Number(a != null) - Number(b != null);
  return Number(a > b) - Number(a < b);
}
