import { ChangeDetectionStrategy, Component, computed, input, untracked } from '@angular/core';
import { ImageSizeCalculator } from '../image-size-calculator';
import { getSafeLinkAddress, getSafeMediaAddress } from '../message-addresses';
import { ChatMessageAttachmentWebComponent } from './chat-message-attachment-web.component';
import { LinkedPictureComponent } from '~/core/images/linked-picture.component';
import type { ChatMessage } from '~/core/models/chat-message';

const maxSize = { width: 280, height: 240 };

@Component({
  selector: 'chat-message-attachment-giphy',
  imports: [LinkedPictureComponent],
  template: `
    @if (picture(); as picture) {
      <a
        target="_blank"
        rel="noopener"
        [attr.href]="link()"
        [attr.aria-label]="giphy()?.title || 'GIF'"
        [style.width.px]="size().width"
        (click)="openLink($event, link())"
      >
        <zel-linked-picture [address]="picture" [style.aspect-ratio]="size().width / size().height" />
      </a>
    }
  `,
  styles: `
    a {
      display: block;
      max-width: 100%;
      overflow: hidden;
      border-radius: var(--radius);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatMessageAttachmentGiphyComponent extends ChatMessageAttachmentWebComponent {
  readonly message = input.required<ChatMessage>();

  protected readonly giphy = computed(() => this.message().giphyData);
  protected readonly picture = computed(() => getSafeMediaAddress(this.giphy()?.gif));
  protected readonly link = computed(() => getSafeLinkAddress(this.giphy()?.url));
  /** Calculated only once, because a later change of the size would move the other messages. */
  protected readonly size = computed(() => ImageSizeCalculator.calculateSize(untracked(this.giphy) ?? {}, maxSize));

  protected override isOwnMessage() {
    return !!this.message().ownMessage;
  }
}
