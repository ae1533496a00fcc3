import { Pipe, type PipeTransform } from '@angular/core';

/** Line breaks as HTML. */
@Pipe({ name: 'newline' })
export class NewlinePipe implements PipeTransform {
  transform<T extends string | null | undefined>(text: T) {
    return text ? text.replace(/\r\n|\r|\n/g, '<br />') : text;
  }
}
