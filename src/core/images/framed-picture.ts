import { ElementRef, effect, inject } from '@angular/core';
import { BrowserHelper } from '~/core/helpers/browser.helper';

export type PictureFit = 'contain' | 'cover' | 'scale-down';

const brokenPicture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="gray"><path d="M21 5v6.6l-3-3-4 4-4-4-4 4-3-3V5c0-1.1.9-2 2-2h14c1.1 0 2 .9 2 2zm-3 6.4 3 3V19c0 1.1-.9 2-2 2H5c-1.1 0-2-.9-2-2v-6.6l3 3 4-4 4 4z"/></svg>`;

/**
 * A picture of somebody else's server, which could lead the browser on to one of our server's calls. Loaded by the
 * page itself, that would act for whoever is signed in; from a frame without an origin no cookie goes along.
 */
export function framePicture(address: string, fit: PictureFit) {
  const frame = document.createElement('iframe');
  frame.setAttribute('sandbox', '');
  frame.className = 'framed-picture';
  frame.loading = 'lazy';
  frame.tabIndex = -1;
  frame.ariaHidden = 'true';
  frame.srcdoc = `<!doctype html>${limitOf(address)}<style>${styleOf(fit)}</style>${imageOf(address)}`;
  return frame;
}

/** Fills the element of the calling component or directive with the picture, as long as there is one. */
export function fillWithFrame(address: () => string | null | undefined, fit: () => PictureFit = () => 'contain') {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  effect(onCleanup => {
    const shown = address();
    if (!shown) return;
    const frame = framePicture(shown, fit());
    element.append(frame);
    onCleanup(() => frame.remove());
  });
}

/** Safari's cookies go along from any frame. There the picture may come from nowhere but the server that is asked first. */
function limitOf(address: string) {
  if (!BrowserHelper.isSafari()) return '';
  const { origin } = new URL(address, document.baseURI);
  return `<meta http-equiv="Content-Security-Policy" content="img-src data: ${origin}">`;
}

/**
 * A pseudo-element shows only where the picture is broken. Chrome adds no sign of its own as long as the grid does the
 * stretching, and the text is empty; Firefox as long as there is one. Safari has only its own sign.
 */
function styleOf(fit: PictureFit) {
  return `
    body { position: fixed; inset: 0; display: grid; grid: 100% / 100%; margin: 0 }
    img { position: relative; place-self: stretch; min-width: 0; min-height: 0; object-fit: ${fit} }
    img::after {
      content: ''; position: absolute; inset: 0;
      background: url('data:image/svg+xml,${encodeURIComponent(brokenPicture)}') center / min(24px, 100%) no-repeat;
    }`;
}

function imageOf(address: string) {
  const quoted = address.replaceAll('&', '&amp;').replaceAll('"', '&quot;');
  return `<img alt="${BrowserHelper.isFirefox() ? ' ' : ''}" src="${quoted}">`;
}
