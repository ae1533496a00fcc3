import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, map, of, switchMap } from 'rxjs';

/**
 * An operator that turns the address of an SVG into a data address: a phone's copy has no type, and without one no
 * browser draws it. One that can't be fetched stays as it is, so that its element reports the failure.
 */
export function injectInlineSvg(isSvg: () => boolean) {
  const http = inject(HttpClient);
  return switchMap((address: string) => {
    if (!address || !isSvg()) return of(address);
    return http.get(address, { responseType: 'text' }).pipe(
      map(svg => `data:image/svg+xml;base64,${base64Of(svg)}`),
      catchError(() => of(address)),
    );
  });
}

function base64Of(text: string) {
  return btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''));
}
