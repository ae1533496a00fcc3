/** Runs in the page. On Apple's devices a pressed button takes no focus, which WebKit gives it everywhere else. */
export function pressLikeSafari() {
  const root = document.documentElement;
  if ('pressesLikeSafari' in root.dataset) return;
  root.dataset['pressesLikeSafari'] = '';

  const takesFocus = (element: Element) =>
    element.matches('input:not([type=checkbox], [type=radio]), textarea, [tabindex], [contenteditable=true]');
  window.addEventListener('mousedown', event => {
    const path = event.composedPath().filter(target => target instanceof HTMLElement);
    const isButton = path.find(element => takesFocus(element) || element.matches('button, a[href], input, select'));
    if (event.defaultPrevented || !isButton || takesFocus(isButton)) return;
    event.preventDefault();
    const heir = path.find(takesFocus);
    if (heir) heir.focus({ preventScroll: true });
    else (document.activeElement as HTMLElement | null)?.blur();
  });
}
