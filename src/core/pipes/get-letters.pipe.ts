import { Pipe, type PipeTransform } from '@angular/core';
import { InitialsHelper } from '~/core/helpers/initials.helper';

@Pipe({ name: 'getLetters' })
export class GetLettersPipe implements PipeTransform {
  transform(name: string | null | undefined): string {
    return InitialsHelper.getLetters(name);
  }
}
