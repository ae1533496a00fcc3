/** Glyphs may stand out of a line by this much, in pixels. */
const slack = 4;

/** Whether the text can be read to its end at the element. An empty element lies over what it names. */
export function showsWhole(element: HTMLElement, text: string) {
  const wanted = withoutBreaks(text);
  const place = element.textContent ? element : element.parentElement!;
  const holder = wanted && innermostWith(place, wanted);
  // A browser that translates the page puts its own words into such elements.
  const holders = holder ? [holder] : [...place.querySelectorAll('font > font')];
  return holders.length > 0 && holders.every(isWhole);
}

function isWhole(holder: Element) {
  const words = new Range();
  words.selectNodeContents(holder);
  const needed = words.getBoundingClientRect();
  const room = clipOf(holder).getBoundingClientRect();
  return needed.width > 0 && needed.right < room.right + 1 && needed.bottom < room.bottom + slack;
}

function innermostWith(element: Element, text: string): Element | null {
  if (!withoutBreaks(element.textContent).includes(text)) return null;
  for (const child of element.children) {
    const inner = innermostWith(child, text);
    if (inner) return inner;
  }
  return element;
}

function clipOf(element: Element) {
  for (let box: Element | null = element; box; box = box.parentElement) {
    const { display, overflow } = getComputedStyle(box);
    if (display !== 'inline' && overflow !== 'visible') return box;
  }
  return document.documentElement;
}

function withoutBreaks(text: string) {
  return text.replace(/\s+/g, ' ').trim();
}
