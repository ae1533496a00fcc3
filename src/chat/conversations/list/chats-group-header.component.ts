import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The heading of a group of rows. Parent components may set its height, font size and letter case. */
@Component({
  selector: 'zel-chats-group-header',
  template: '<span>{{ group() }}</span>',
  styles: `
    :host {
      display: flex;
      align-items: center;
      min-width: 0;
      height: 72px;
      padding: 0 16px;
      color: var(--ink-soft);
      font-size: var(--text-tiny);
      font-weight: var(--weight-title);
      text-transform: uppercase;
    }

    span {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatsGroupHeaderComponent {
  readonly group = input('');
}
