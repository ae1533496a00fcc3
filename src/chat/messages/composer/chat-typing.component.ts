import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({
  selector: 'zel-chat-typing',
  template: '',
  styles: ':host { display: block; height: 20px }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatTypingComponent {}
