import { Directive, type Signal, input } from '@angular/core';
import { translate } from '@ngx-translate/core';
import { TouchHoldDirective } from '~/shared/file-entries/touch-hold.directive';

/** Makes a tile of a board's grid reachable by keyboard and by a long press. */
@Directive({
  selector: '[zelBoardTile]',
  host: {
    class: 'board-tile',
    role: 'group',
    tabindex: '-1',
    '[attr.aria-label]': 'zelBoardTile()',
    '[attr.aria-description]': 'selected() ? chosen() : null',
  },
  hostDirectives: [{ directive: TouchHoldDirective, outputs: ['touchhold'] }],
})
export class BoardTileDirective {
  /** What the tile is called. */
  readonly zelBoardTile = input.required<string>();
  readonly selected = input(false);

  protected readonly chosen = translate('TILE_ITEM.SELECTED') as Signal<string>;
}
