import { Pipe, type PipeTransform } from '@angular/core';

/** The items in which one of the named fields holds the text asked of it, in any letter case. */
@Pipe({ name: 'arrayFilter' })
export class ArrayFilterPipe implements PipeTransform {
  transform<T>(items: T[], filter: Partial<Record<keyof T, string>>): T[] {
    const terms = Object.entries<string | undefined>(filter).map(([field, text]) => [
      field,
      (text ?? '').toLowerCase(),
    ]);
    if (!items?.length || terms.every(([, text]) => !text)) return items;
    return items.filter(item =>
      terms.some(([field, text]) => {
        const value = item[field as keyof T];
        return !!value && String(value).toLowerCase().includes(text);
      }),
    );
  }
}
