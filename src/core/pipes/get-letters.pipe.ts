import { Pipe, type PipeTransform } from '@angular/core';

/** Up to two letters that stand for a name. */
@Pipe({ name: 'getLetters' })
export class GetLettersPipe implements PipeTransform {
  transform(name: string | null | undefined): string {
    const [first = '', second] = (name ?? '').trim().split(/\s+/);
    // Spread, since a letter can be more than one character long.
    return second ? [...first][0] + [...second][0] : [...first].slice(0, 2).join('');
  }
}
