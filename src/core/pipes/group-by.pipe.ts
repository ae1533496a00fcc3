import { Pipe, type PipeTransform } from '@angular/core';
import { valueAt } from './value-at';

export interface ItemGroup<T> {
  key: string;
  value: T[];
}

/** Groups come in the order of a record's keys: whole numbers first, then the others as they appear. */
@Pipe({ name: 'groupBy' })
export class GroupByPipe implements PipeTransform {
  transform<T>(list: T[], path: string): ItemGroup<T>[] {
    if (!Array.isArray(list)) return list;
    const groups: Record<string, T[]> = Object.create(null);
    for (const item of list) (groups[String(valueAt(item, path))] ??= []).push(item);
    return Object.entries(groups).map(([key, value]) => ({ key, value }));
  }
}
