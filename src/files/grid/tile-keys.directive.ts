import { Directive, ElementRef, afterEveryRender, inject, input } from '@angular/core';
import { TileKeyboard } from '~/shared/directories/tile-keyboard';

/** One stop for the Tab key, and the arrows, for the tiles or rows inside that carry `zelBoardTile`. */
@Directive({
  selector: '[zelTileKeys]',
  host: { '(keydown)': 'keyboard.use($event, isAnyChosen())', '(focusin)': 'keyboard.follow($event)' },
})
export class TileKeysDirective {
  readonly isAnyChosen = input(false, { alias: 'zelTileKeys' });

  protected readonly keyboard = new TileKeyboard(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);

  constructor() {
    afterEveryRender(() => this.keyboard.refresh());
  }
}
