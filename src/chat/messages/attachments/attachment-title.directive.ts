import { Directive, computed, inject, input } from '@angular/core';
import { cleanMessage } from '~/core/sanitiser/clean-html';
import { TrustedContentService } from '~/core/sanitiser/trusted-content.service';

/** Shows a title that is escaped already, and in which a search may have marked its hits. */
@Directive({ selector: '[zelAttachmentTitle]', host: { '[innerHTML]': 'html()' } })
export class AttachmentTitleDirective {
  private readonly trusted = inject(TrustedContentService);

  readonly zelAttachmentTitle = input.required<string>();

  protected readonly html = computed(() => this.trusted.html(cleanMessage(this.zelAttachmentTitle())));
}
