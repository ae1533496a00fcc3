import { statedSize } from './stated-size';
import { isElsewhere } from '~/core/sanitiser/server-address';

type CopyOf = (address: string) => Promise<string>;

/**
 * A phone's page has no session of its own, so the device fetches what a text shows. Until a picture comes its place is
 * kept. A video's copy is fetched when the page was refused: in a post, once somebody plays it.
 */
export function showCopies(content: ParentNode, copyOf: CopyOf) {
  for (const image of content.querySelectorAll('img')) {
    const { width = 1, height = 1 } = statedSize(image);
    const blank = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`;
    void fetchInto(image, 'src', `data:image/svg+xml,${encodeURIComponent(blank)}`, copyOf);
  }
  for (const video of content.querySelectorAll('video')) void fetchInto(video, 'poster', '', copyOf);
  for (const source of content.querySelectorAll('source')) {
    source.addEventListener('error', () => playCopy(source, copyOf).catch(() => undefined), { once: true });
  }
}

/** Where there is no copy, the element says so: the server refuses it too. */
async function fetchInto(element: Element, attribute: string, meanwhile: string, copyOf: CopyOf) {
  const address = element.getAttribute(attribute);
  if (!isServerFile(address)) return;
  element.setAttribute(attribute, meanwhile);
  element.setAttribute(attribute, await copyOf(address).catch(() => address));
}

async function playCopy(source: HTMLSourceElement, copyOf: CopyOf) {
  const [video, address] = [source.parentElement as HTMLVideoElement, source.getAttribute('src')];
  if (!isServerFile(address)) return;
  const isStarted = !video.paused;
  video.src = await copyOf(address);
  if (isStarted) await video.play();
}

function isServerFile(address: string | null): address is string {
  return !!address && /\/api\/File\//i.test(address) && !isElsewhere(address);
}
