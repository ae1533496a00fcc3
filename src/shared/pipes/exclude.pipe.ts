import { Pipe, type PipeTransform } from '@angular/core';

/** Returns the items whose given field has none of the unwanted values. */
@Pipe({ name: 'exclude' })
export class ExcludePipe implements PipeTransform {
  transform<T>(items: T[], unwanted: [field: keyof T, values: Iterable<unknown>] | null | undefined): T[] {
    const [field, values] = Array.isArray(unwanted) ? unwanted : [];
    if (!items || !field || !values) return items;
    const excluded = new Set(values);
    return items.filter(item => !excluded.has(item[field]));
  }
}
