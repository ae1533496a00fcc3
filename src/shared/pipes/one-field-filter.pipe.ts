import { Pipe, type PipeTransform } from '@angular/core';

/** Returns the items whose field has the given value, or all items if `flag` isn't set. */
@Pipe({ name: 'oneFieldFilter' })
export class OneFieldFilterPipe implements PipeTransform {
  transform<T, Field extends keyof T>(items: T[], field: Field, flag: boolean, value: T[Field]): T[] {
    return items && flag ? items.filter(item => item[field] === value) : items;
  }
}
