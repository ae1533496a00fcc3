/** What covers the page without a backdrop says so by a class. */
const layers = '.cdk-overlay-backdrop-showing, .page-layer';

/** Also before the backdrop shows, and while it fades away. A call is none, but Back may end it. */
export function isLayerThere() {
  return !!document.querySelector('.cdk-overlay-backdrop, .page-layer, .call-layer');
}

export function coveringLayers() {
  return [...document.querySelectorAll(layers)];
}

/**
 * Closes the dialog, sheet, menu or card that lies on top, as Escape does. Tells whether there is one: what waits for
 * an answer stays.
 */
export function closeTopLayer() {
  const wasCovered = coveringLayers().length > 0;
  const escape = new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true, cancelable: true });
  // Where a pressed one arrives: a step within a dialog may take it.
  const target = document.querySelector('.cdk-overlay-container :focus') ?? document.body;
  return !target.dispatchEvent(escape) || wasCovered;
}
