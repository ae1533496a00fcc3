import type { BrowserContext } from '@playwright/test';

const openingMenusAndLists = [
  '.mat-mdc-menu-panel:not(.mat-menu-panel-exit-animation)',
  '.mat-select-panel-animations-enabled:not(.mat-select-panel-exit)',
  '.mat-autocomplete-panel-animations-enabled',
];

/**
 * Turns off the animation with which menus and lists open. Their entries move during it, so a fast test could press the
 * mouse on one entry and release it over the next. That would close the menu without choosing anything.
 */
export function disableOpeningAnimations(context: BrowserContext) {
  return context.addInitScript(selector => {
    const styles = new CSSStyleSheet();
    styles.replaceSync(`:is(${selector}) { animation-duration: 0s !important }`);
    document.adoptedStyleSheets.push(styles);
  }, openingMenusAndLists.join());
}
