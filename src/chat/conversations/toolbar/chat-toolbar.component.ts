import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Conversation } from '~/core/models/conversation';

@Component({
  selector: 'chat-toolbar',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatToolbarComponent {
  readonly conversation = input<Conversation>();
  readonly isMobile = input(false);
  readonly isOnline = input(false);
}
