import { Pipe, type PipeTransform } from '@angular/core';

/** Shortens long words. After the first long word, all short ones are removed. */
@Pipe({ name: 'reduceContent' })
export class ReduceContentPipe implements PipeTransform {
  transform(text: string | null | undefined, length = 10): string | undefined {
    if (!text) return undefined;
    const words = text.split(' ');
    const firstCut = words.findIndex(word => word.length >= length);
    return words
      .map((word, index) => {
        if (word.length >= length) return `${word.slice(0, length - 3)}...`;
        return firstCut >= 0 && index > firstCut ? '' : word;
      })
      .join(' ')
      .trim();
  }
}
