import { Pipe, type PipeTransform } from '@angular/core';
import { valueAt } from './value-at';

type Test<T> = ((item: T) => unknown) | [path: string, value: unknown] | T | null | undefined;

/** The items that pass a function, hold a value at a path, or are the value itself. */
@Pipe({ name: 'where' })
export class WherePipe implements PipeTransform {
  transform<T>(list: T[], test: Test<T>): T[] {
    if (!Array.isArray(list) || !test) return list;
    if (typeof test === 'function') return list.filter(item => (test as (item: T) => unknown)(item));
    if (!Array.isArray(test)) return list.filter(item => item === test);
    const [path, value] = test;
    return list.filter(item => valueAt(item, path) === value);
  }
}
