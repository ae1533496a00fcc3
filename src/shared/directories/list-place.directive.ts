import { Directive, ElementRef, inject } from '@angular/core';
import { FolderBoardComponent } from './folder-board.component';
import { keepListPlace } from '~/shared/page-bases/keep-list-place';

/** For what scrolls in a folder board: whoever comes back from an entry finds the list as they left it. */
@Directive({ selector: '[zelListPlace]' })
export class ListPlaceDirective {
  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const board = inject(FolderBoardComponent);
    keepListPlace(
      () => nativeElement,
      () => board.listed() && [board.mode(), board.listed()].join(),
    );
  }
}
