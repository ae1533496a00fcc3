import { type Router, RoutesRecognized } from '@angular/router';
import { filter, switchMap, take } from 'rxjs';

/**
 * Left to itself, the browser asks for the font when the first icon is drawn. The line is free before that: once the
 * first area's scripts have come, while its guards wait for the server.
 */
export function fetchIconFontEarly({ events }: Router) {
  document.body.classList.add('awaits-icons');
  return events
    .pipe(
      filter(event => event instanceof RoutesRecognized),
      take(1),
      switchMap(() => Promise.allSettled([document.fonts?.load('1em material-icons')])),
    )
    .subscribe(() => document.body.classList.remove('awaits-icons'));
}
