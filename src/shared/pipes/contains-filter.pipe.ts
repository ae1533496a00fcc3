import { Pipe, type PipeTransform } from '@angular/core';

/** Returns the items whose field is one of the values, or all items if `flag` isn't set. */
@Pipe({ name: 'containsFilter' })
export class ContainsFilterPipe implements PipeTransform {
  transform<T>(items: T[], flag: boolean, field: keyof T, values: Iterable<unknown> | null | undefined): T[] {
    if (!items || !flag) return items;
    const wanted = new Set(values);
    return items.filter(item => wanted.has(item[field]));
  }
}
