import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'empty-required-actions',
  imports: [TranslatePipe],
  template: `
    {{ 'CHAT.CHATS.EMPTY_REQUIRED_ACTIONS' | translate }}
  `,
  styles: `
    :host {
      place-self: center;
      padding: 24px;
      color: var(--ink-soft);
      font-size: var(--text-page);
      line-height: 28px;
      text-align: center;
    }
  `,
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyRequiredActionsComponent {}
