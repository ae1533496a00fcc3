import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';

/** Stands in the place of a list of messages that has none. */
@Component({
  selector: 'chat-empty-state',
  imports: [MatIcon, TranslatePipe],
  template: `
    <div class="sign">
      <mat-icon>{{ icon() }}</mat-icon>
    </div>
    <h3>{{ heading() | translate }}</h3>
    <p>{{ description() | translate }}</p>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      justify-content: center;
      align-items: center;
      padding: 24px;
      overflow: hidden;
      text-align: center;
    }

    .sign {
      display: grid;
      flex: none;
      place-content: center;
      width: 64px;
      height: 64px;
      border-radius: 50%;
      color: var(--accent);
      background: var(--chosen);
    }

    h3 {
      margin: 16px 0 4px;
      font: var(--heading-section);
    }

    p {
      max-width: 320px;
      margin: 0;
      color: var(--ink-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatEmptyStateComponent {
  readonly icon = input('chat');
  /** The key of a text, like the description. */
  readonly heading = input('CHAT.CHATS.NO_MESSAGES');
  readonly description = input('CHAT.CHATS.NO_MESSAGES_DESCRIPTION');
}
