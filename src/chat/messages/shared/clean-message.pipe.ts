import { Pipe, type PipeTransform, inject } from '@angular/core';
import { cleanMessage } from '~/core/sanitiser/clean-html';
import { TrustedContentService } from '~/core/sanitiser/trusted-content.service';

/** Lets a message's markup into the page. The last step, after `newline` and `linky`. */
@Pipe({ name: 'cleanMessage' })
export class CleanMessagePipe implements PipeTransform {
  private readonly trusted = inject(TrustedContentService);

  transform(html: string | null | undefined) {
    return this.trusted.html(cleanMessage(html ?? ''));
  }
}
