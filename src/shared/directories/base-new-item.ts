import { Directive, contentChildren, effect, input, output, untracked, viewChild } from '@angular/core';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { dispatch } from '@ngxs/store';
import * as LayoutActions from '~/core/layout/layout.actions';
import { addToMenu } from '~/shared/menus/add-to-menu';

/** A button with a menu of what can be made on a board. The caller puts further entries inside. */
@Directive()
export abstract class BaseNewItem {
  private readonly items = contentChildren(MatMenuItem, { descendants: true });
  private readonly menu = viewChild.required(MatMenu);
  private readonly trigger = viewChild.required(MatMenuTrigger);

  readonly showCreateFolder = input(true);
  /** Every change opens the menu, or closes it. */
  readonly isMenuToggled = input<boolean | null>();
  readonly createFolder = output();

  protected readonly announceClosing = dispatch(LayoutActions.CloseLocalMenu);
  private readonly announceOpening = dispatch(LayoutActions.OpenLocalMenu);

  constructor() {
    let isFirst = true;
    effect(() => {
      const isToggle = this.isMenuToggled() != null && !isFirst;
      isFirst = false;
      if (isToggle) untracked(() => this.trigger().toggleMenu());
    });
  }

  protected onOpen() {
    addToMenu(this.menu(), this.items());
    this.announceOpening();
  }
}
