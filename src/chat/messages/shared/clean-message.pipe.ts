import { Pipe, type PipeTransform, inject } from '@angular/core';
import { cleanMessage } from '~/core/sanitiser/clean-html';
import { TrustedContentService } from '~/core/sanitiser/trusted-content.service';

/** The field puts a blank at the end of a mention and another one behind it, which are in the way of a comma. */
const blanksBeforeMark = /(<span [^<>]*\bcallout\b[^<>]*>[^<]*?)(?:&nbsp;|\s)?<\/span>(?:&nbsp;|\s)?(?=[.,])/g;

/** Lets a message's markup into the page. The last step, after `newline` and `linky`. */
@Pipe({ name: 'cleanMessage' })
export class CleanMessagePipe implements PipeTransform {
  private readonly trusted = inject(TrustedContentService);

  transform(html: string | null | undefined) {
    return this.trusted.html(cleanMessage((html ?? '').replace(blanksBeforeMark, '$1</span>')));
  }
}
