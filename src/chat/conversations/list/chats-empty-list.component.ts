import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'chats-empty-list',
  imports: [MatIcon, TranslatePipe],
  template: `
    {{ 'CHAT.CHATS.EMPTY_LIST' | translate }}
    <mat-icon aria-hidden="false" [attr.aria-label]="'CHAT.SHARED.START_NEW_CHAT' | translate">chat</mat-icon>
    {{ 'CHAT.CHATS.TO_GET_STARTED' | translate }}
  `,
  styles: `
    :host {
      max-width: 240px;
      margin: auto;
      color: var(--ink-soft);
      line-height: 24px;
      text-align: center;
    }

    mat-icon {
      display: inline-grid;
      place-content: center;
      border-radius: 50%;
      background: var(--accent);
      color: var(--accent-ink);
      font-size: 14px;
      vertical-align: top;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatsEmptyListComponent {}
