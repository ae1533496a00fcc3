import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { BaseChatMessageAttachment } from './base-chat-message-attachment';
import { ChatMessageAttachmentComponent } from './chat-message-attachment.component';
import { CodeSheetService } from '~/chat/messages/composer/code/code-sheet.service';
import { HtmlTextHelper } from '~/core/helpers/html-text.helper';
import type { CodeSnippet } from '~/core/models/code-snippet';

@Component({
  selector: 'chat-message-attachment-code',
  imports: [ChatMessageAttachmentComponent],
  template: `
    <zel-chat-message-attachment
      icon="code"
      [title]="title()"
      [subtitle]="code().language"
      [own]="isOwnMessage()"
      (click)="viewCode()"
    />
  `,
  providers: [CodeSheetService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatMessageAttachmentCodeComponent extends BaseChatMessageAttachment {
  private readonly sheet = inject(CodeSheetService);

  readonly code = input.required<CodeSnippet>();

  protected readonly title = computed(() => HtmlTextHelper.escapeText(String(this.code().title ?? '')));

  protected viewCode() {
    void this.sheet.openBottomSheet({ model: this.code() });
  }
}
