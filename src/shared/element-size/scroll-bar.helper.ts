let width: number | undefined;

export class ScrollBarHelper {
  /** Of a vertical scroll bar, in pixels; 0 where scroll bars lie over the content. */
  static getScrollBarWidth() {
    return (width ??= measure());
  }
}

function measure() {
  const probe = document.createElement('div');
  probe.style.cssText = 'position: absolute; visibility: hidden; overflow-y: scroll';
  document.body.append(probe);
  const measured = probe.offsetWidth - probe.clientWidth;
  probe.remove();
  return measured;
}
