import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ChatFilteredItemHeader } from './chat-filtered-item';

@Component({
  selector: 'chat-filtered-item-header',
  imports: [TranslatePipe],
  template: `
    @let header = chatFilteredItemHeader();
    <h3>{{ header.title | translate }} ({{ header.itemsCount }})</h3>
    <button type="button" class="hit-area single-press" tabindex="-1" (click)="expandChanged.emit(header)">
      {{ (header.expanded ? 'CHAT.CHATS.GO_BACK' : 'CHAT.CHATS.SEE_ALL') | translate }}
    </button>
  `,
  styles: `
    :host {
      display: flex;
      justify-content: space-between;
      align-items: center;
      gap: 8px;
      height: 64px;
      padding: 0 16px;
    }

    h3 {
      margin: 0;
      color: var(--ink-soft);
      font-size: var(--text-tiny);
      text-transform: uppercase;
    }

    button {
      flex: none;
      padding: 0;
      border: 0;
      background: none;
      color: var(--accent);
      font-size: var(--text-small);
      text-decoration: underline;
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatFilteredItemHeaderComponent {
  readonly chatFilteredItemHeader = input.required<ChatFilteredItemHeader>();
  readonly expandChanged = output<ChatFilteredItemHeader>();
}
