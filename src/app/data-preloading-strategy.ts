import { Injectable, inject } from '@angular/core';
import { type PreloadingStrategy, type Route, Router } from '@angular/router';
import { type Observable, catchError, of } from 'rxjs';
import { isVacant } from '~/core/navigation/framed-page';

/** Fetches an area's code ahead only when its route asks for it, and after that of the page that is about to open. */
@Injectable({ providedIn: 'root' })
export class DataPreloadingStrategy implements PreloadingStrategy {
  private readonly router = inject(Router);

  /** A failure would end all fetching ahead. */
  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    const isWanted = route.data?.['preload'] && !isVacant(this.router.url);
    return isWanted ? load().pipe(catchError(() => of(null))) : of(null);
  }
}
