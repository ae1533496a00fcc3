import { Pipe, type PipeTransform } from '@angular/core';

/** "1,234 / 2,000" */
@Pipe({ name: 'characterCounter' })
export class CharacterCounterPipe implements PipeTransform {
  transform(count: number | null | undefined, max: number | null | undefined) {
    return `${grouped(count)} / ${grouped(max)}`;
  }
}

function grouped(count: number | null | undefined) {
  return Math.trunc(count ?? 0).toLocaleString('en-US');
}
