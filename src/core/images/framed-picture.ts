import { ElementRef, effect, inject } from '@angular/core';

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
  frame.srcdoc = `<!doctype html><style>${styleOf(fit)}</style><img alt="" src="${escapeQuoted(address)}">`;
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

/** A pseudo-element shows only where the picture is broken; stretched by the grid, that leaves no other sign of it. */
function styleOf(fit: PictureFit) {
  return `
    body { position: fixed; inset: 0; display: grid; grid: 100% / 100%; margin: 0 }
    img { position: relative; place-self: stretch; min-width: 0; min-height: 0; object-fit: ${fit} }
    img::after {
      content: ''; position: absolute; inset: 0;
      background: url('data:image/svg+xml,${encodeURIComponent(brokenPicture)}') center / min(24px, 100%) no-repeat;
    }`;
}

function escapeQuoted(text: string) {
  return text.replaceAll('&', '&amp;').replaceAll('"', '&quot;');
}
