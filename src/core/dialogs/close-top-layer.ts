/**
 * Closes the dialog, sheet, menu or card that lies on top, as Escape does. Tells whether there is one: what waits for
 * an answer stays.
 */
export function closeTopLayer() {
  const isPageCovered = !!document.querySelector('.cdk-overlay-backdrop-showing');
  const escape = new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true, cancelable: true });
  return !document.body.dispatchEvent(escape) || isPageCovered;
}
