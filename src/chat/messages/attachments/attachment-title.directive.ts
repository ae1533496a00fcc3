import { Directive, computed, inject, input } from '@angular/core';
import { cleanMessageHtml } from '~/core/sanitiser/clean-html';
import { TrustedContentService } from '~/core/sanitiser/trusted-content.service';

/** Shows the title of an attachment. The title is given as HTML, because search hits in it may be highlighted. */
@Directive({ selector: '[zelAttachmentTitle]', host: { '[innerHTML]': 'html()' } })
export class AttachmentTitleDirective {
  private readonly trusted = inject(TrustedContentService);

  readonly zelAttachmentTitle = input.required<string>();

  protected readonly html = computed(() => this.trusted.trustHtml(cleanMessageHtml(this.zelAttachmentTitle())));
}
