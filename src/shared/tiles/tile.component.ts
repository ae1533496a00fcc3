import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** The frame of a tile. While several tiles can be chosen, each shows a mark in place of its picture. */
@Component({
  selector: 'zel-tile',
  imports: [MatIcon],
  template: `
    <span class="check" aria-hidden="true"><mat-icon>done</mat-icon></span>
    <ng-content />
  `,
  styleUrls: ['./tile.component.scss', './check.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.selected]': 'selected()',
    '[class.multi-selected]': 'multiSelected()',
    '[style.background-image]': 'bgImageUrl()',
  },
})
export class TileComponent {
  readonly selected = input(false);
  readonly multiSelected = input(false);
  /** A value of the style `background-image`. */
  readonly bgImageUrl = input<string | null>();
}
