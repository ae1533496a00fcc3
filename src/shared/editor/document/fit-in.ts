import { VideoEmbedHelper } from '~/shared/video-links/video-embed.helper';

const knownLinks = '.ext-link, .file, .file-link, .material, .quiz';
const runningText = 'b, code, em, font, i, s, span, strike, strong, sub, sup, svg, svg *, u';

/** Makes of another page's links such as the schema knows. */
export function fitInLinks(holder: Element) {
  for (const link of holder.querySelectorAll('a')) {
    link.removeAttribute('style');
    if (link.matches(knownLinks)) continue;
    const address = link.getAttribute('href') ?? '';
    if (/^https?:/i.test(address) && !link.closest('pre')) linkWords(link, address);
    link.replaceWith(...link.childNodes);
  }
}

/** A link can hold only words. One around a headline or a picture goes to the words in there. */
function linkWords(place: Element | ChildNode, address: string) {
  if ('querySelector' in place && place.querySelector(`:not(${runningText})`)) {
    for (const part of [...place.childNodes]) linkWords(part, address);
    return;
  }
  const text = place.textContent ?? '';
  // A video's own address becomes its player.
  if (!text.trim() || VideoEmbedHelper.getMediaURLVideoEmbed(text) !== text) return;
  const link = place.ownerDocument!.createElement('a');
  Object.assign(link, { className: 'ext-link', target: '_blank', href: address });
  const words = place.ownerDocument!.createRange();
  words.selectNodeContents(place);
  words.surroundContents(link);
}

/** Between the strongest and the weakest share of a colour, out of 255. Text that is nearly black counts as black. */
const leastHue = { color: 60, backgroundColor: 30 };
const plainName = /^(?:black|white|silver|\w*gr[ae]y)$/i;
/** What stands around decides, or the reader's own system. */
const noColor = /^(?:|inherit|initial|transparent|currentcolor|window|\w*text|rgba\(0, 0, 0, 0\))$/i;

/** Leaves another page's black, white and grey behind: they would be hard to read in one of the themes. */
export function fitInColors(holder: HTMLElement) {
  const texts = textsIn(holder).map(text => ({ text, colors: colorsOf(text) }));
  for (const { style } of holder.querySelectorAll<HTMLElement>('[style]')) style.color = style.backgroundColor = '';
  for (const { text, colors } of texts) {
    if (!colors) continue;
    const span = holder.ownerDocument.createElement('span');
    Object.assign(span.style, colors);
    text.replaceWith(span);
    span.append(text);
  }
}

function textsIn({ childNodes }: Node): ChildNode[] {
  return [...childNodes].flatMap(node => (node.nodeType === Node.TEXT_NODE ? node : textsIn(node)));
}

/** On a coloured ground any text is as legible as it was. */
function colorsOf(text: ChildNode) {
  if (!text.textContent?.trim()) return null;
  const [color, backgroundColor] = [around(text, 'color'), around(text, 'backgroundColor')];
  if (hasHue(backgroundColor, leastHue.backgroundColor)) return { backgroundColor, color: color || 'black' };
  return hasHue(color, leastHue.color) ? { color } : null;
}

function around({ parentElement }: Node, property: 'color' | 'backgroundColor'): string {
  const color = parentElement?.style[property] ?? '';
  return parentElement && noColor.test(color) ? around(parentElement, property) : color;
}

function hasHue(color: string, least: number) {
  const shares = /^rgb\((\d+), (\d+), (\d+)\)$/.exec(color)?.slice(1).map(Number);
  return shares
    ? Math.max(...shares) - Math.min(...shares) >= least
    : /^[a-z]+$/i.test(color) && !plainName.test(color);
}
