import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseEditorToolbarItem } from './base-editor-toolbar-item';

@Component({
  selector: 'editor-toolbar-separator',
  template: '<div class="toolbar-separator"></div>',
  styles: `
    :host {
      display: inline-block;
      width: 12px;
      height: 32px;
      margin-top: 8px;
    }

    .toolbar-separator {
      width: 50%;
      height: 24px;
      border-right: 1px solid var(--hairline);
    }

    :host(.horizontal) {
      display: block;
      width: 100%;
      height: 24px;
      margin: 0;
      padding: 0 10px;

      .toolbar-separator {
        width: 100%;
        height: 50%;
        border-right: 0;
        border-bottom: 1px solid var(--hairline);
      }
    }
  `,
  host: { role: 'separator', '[class.horizontal]': 'isMenuItem()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeparatorItemComponent extends BaseEditorToolbarItem {
  readonly commandName = 'separator';
}
