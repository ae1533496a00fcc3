import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({
  selector: 'chat-saved-messages',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatSavedMessagesComponent {}
