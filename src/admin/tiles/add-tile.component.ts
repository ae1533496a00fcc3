import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** Button that creates a new item. It is shown before the tiles of the existing items. */
@Component({
  selector: 'button[zel-add-tile]',
  imports: [MatIcon],
  template: `
    <mat-icon>add_circle_outline</mat-icon>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      gap: 20px;
      align-items: center;
      height: 64px;
      padding: 0 12px 0 19px;
      border: 1px dashed var(--mat-sys-outline);
      border-radius: var(--radius);
      background: none;
      color: var(--accent);
      font-weight: var(--weight-medium);
      text-align: start;
      cursor: pointer;
    }

    :host(:hover) {
      background: var(--hover);
    }

    mat-icon {
      flex: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddTileComponent {}
