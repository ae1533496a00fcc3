import type { NamedEntity } from '~/core/models/named-entity';

/** The records of several choices, or the id of the only one. */
export type ChipsValue = NamedEntity[] | number | null | undefined;

export function chosenChips(value: ChipsValue, items: NamedEntity[]) {
  return Array.isArray(value) ? value : items.filter(({ id }) => !!value && id === value);
}

/** What the list still offers. With a single choice that is the chosen item alone. */
export function offeredItems(value: ChipsValue, items: NamedEntity[]) {
  if (!value) return items;
  if (!Array.isArray(value)) return chosenChips(value, items);
  const chosen = new Set(value.map(({ id }) => id));
  return items.filter(({ id }) => !chosen.has(id));
}

export function hasName(list: NamedEntity[], name: string) {
  return list.some(item => item.name.toLowerCase() === name.toLowerCase());
}
