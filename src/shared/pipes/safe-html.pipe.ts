import { Pipe, type PipeTransform, inject } from '@angular/core';
import { cleanPost } from '~/core/sanitiser/clean-html';
import { TrustedContentService } from '~/core/sanitiser/trusted-content.service';

/** Lets markup of our own into the page, video players too; whatever a post may not hold stays out of it. */
@Pipe({ name: 'safeHtml' })
export class SafeHtmlPipe implements PipeTransform {
  private readonly trusted = inject(TrustedContentService);

  transform(markup: string | null | undefined) {
    return this.trusted.html(cleanPost(markup ?? ''));
  }
}
