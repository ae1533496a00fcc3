import { Pipe, type PipeTransform } from '@angular/core';

/** Puts the letters and digits of a text in place of the stars of a mask: "***-****". */
@Pipe({ name: 'stringFormat' })
export class StringFormatPipe implements PipeTransform {
  transform(text: string | null | undefined, mask: string) {
    const characters = text?.match(/[a-z\d]/gi);
    return characters ? mask.replaceAll('*', () => characters.shift() ?? '') : '';
  }
}
