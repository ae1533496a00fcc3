import { signal } from '@angular/core';

/** The column that holds the menu on wide screens: open, or folded to its icons. */
export class SidePanel {
  private readonly isOpened = signal(true);
  readonly opened = this.isOpened.asReadonly();

  toggle() {
    this.isOpened.update(isOpened => !isOpened);
  }
}
