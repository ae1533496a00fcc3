import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, map, of, switchMap } from 'rxjs';

/**
 * Returns an operator that converts the URL of an SVG to a data URL. Needed on phones: the SVG files that they have
 * downloaded have no content type, and can't be displayed otherwise.
 */
export function injectSvgInliner(isSvg: () => boolean) {
  const http = inject(HttpClient);
  return switchMap((address: string) => {
    if (!address || !isSvg()) return of(address);
    return http.get(address, { responseType: 'text' }).pipe(
      map(svg => `data:image/svg+xml;base64,${encodeBase64(svg)}`),
      // Continue with the URL itself. If the image element can't load it either, it reports the error.
      catchError(() => of(address)),
    );
  });
}

function encodeBase64(text: string) {
  return btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''));
}
