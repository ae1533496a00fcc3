import { Pipe, type PipeTransform } from '@angular/core';

/** While the flag is set, the items whose field is the value. */
@Pipe({ name: 'oneFieldFilter' })
export class OneFieldFilterPipe implements PipeTransform {
  transform<T, Field extends keyof T>(items: T[], field: Field, flag: boolean, value: T[Field]): T[] {
    return items && flag ? items.filter(item => item[field] === value) : items;
  }
}
