import { compareNames } from './compare-names';

type Missing = null | undefined;

export class SortHelper {
  static compareByNameFn(a: { name?: string | Missing } | Missing, b: { name?: string | Missing } | Missing) {
    return compareNames(a?.name, b?.name);
  }

  static compareByFullNameFn(
    a: { fullName?: string | Missing } | Missing,
    b: { fullName?: string | Missing } | Missing,
  ) {
    return compareNames(a?.fullName, b?.fullName);
  }

  static compareByTitleFn(a: { title?: string | Missing } | Missing, b: { title?: string | Missing } | Missing) {
    return compareNames(a?.title, b?.title);
  }

  static compareByPositionFn(a: { position?: number | Missing }, b: { position?: number | Missing }) {
    return (a.position ?? 0) - (b.position ?? 0);
  }

  static moveEntriesToBeginOfArray<T extends { id: unknown }>(items: readonly T[], ids: readonly T['id'][]) {
    const chosen = new Set(ids);
    return [...items.filter(item => chosen.has(item.id)), ...items.filter(item => !chosen.has(item.id))];
  }
}
