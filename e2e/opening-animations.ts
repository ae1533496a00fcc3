import type { BrowserContext } from '@playwright/test';

const openingMenusAndLists = [
  '.mat-mdc-menu-panel:not(.mat-menu-panel-exit-animation)',
  '.mat-select-panel-animations-enabled:not(.mat-select-panel-exit)',
  '.mat-autocomplete-panel-animations-enabled',
];

/**
 * Opens menus and selection lists without their animation. During the animation, the entries move, so a fast test could
 * press the mouse on one entry and release it on another. Then no entry would be chosen.
 */
export function disableOpeningAnimations(context: BrowserContext) {
  return context.addInitScript(selector => {
    const styles = new CSSStyleSheet();
    styles.replaceSync(`:is(${selector}) { animation-duration: 0s !important }`);
    document.adoptedStyleSheets.push(styles);
  }, openingMenusAndLists.join());
}
