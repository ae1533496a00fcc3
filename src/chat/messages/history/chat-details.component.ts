import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({
  selector: 'chat-details',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatDetailsComponent {}
