import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({
  selector: 'chat-attachments',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatAttachmentsComponent {}
