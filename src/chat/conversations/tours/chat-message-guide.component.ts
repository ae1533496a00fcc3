import { ChangeDetectionStrategy, Component } from '@angular/core';

@Component({ selector: 'app-chat-message-guide', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class ChatMessageGuideComponent {}
