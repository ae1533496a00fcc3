import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseToastComponent } from '~/core/toasts/base-toast.component';

@Component({
  selector: '[incoming-chat-message]',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IncomingChatMessageComponent extends BaseToastComponent {}
