import { Pipe, type PipeTransform } from '@angular/core';

type Search = string | { name?: string | null } | null | undefined;

@Pipe({ name: 'filterBySearch' })
export class FilterBySearchPipe implements PipeTransform {
  transform<T extends object>(list: T[], search: Search, fields?: string[]): T[];
  transform<T extends object>(list: T[] | null | undefined, search: Search, fields?: string[]): T[] | null | undefined;
  transform<T extends object>(list: T[] | null | undefined, search: Search, fields = ['name']) {
    const term = (typeof search === 'string' ? search : search?.name)?.toLowerCase();
    if (!list || !term) return list;
    return list.filter(item => fields.some(field => textOf(item, field).toLowerCase().includes(term)));
  }
}

function textOf(item: object, field: string) {
  const value = (item as Record<string, unknown>)[field];
  return Array.isArray(value) ? value.join(', ') : String(value ?? '');
}
