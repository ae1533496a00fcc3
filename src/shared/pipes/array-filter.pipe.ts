import { Pipe, type PipeTransform } from '@angular/core';
import { isFound } from '~/core/helpers/name-search';

/** The items in which one of the named fields holds the text asked of it. */
@Pipe({ name: 'arrayFilter' })
export class ArrayFilterPipe implements PipeTransform {
  transform<T>(items: T[], filter: Partial<Record<keyof T, string>>): T[] {
    const terms = Object.entries<string | undefined>(filter);
    if (!items?.length || terms.every(([, text]) => !text?.trim())) return items;
    return items.filter(item =>
      terms.some(([field, text]) => {
        const value = item[field as keyof T];
        return !!value && isFound(text, String(value));
      }),
    );
  }
}
