import type { Route } from '@angular/router';

/** Keeps a page's address until the page is built; a real route then takes this one's line. */
export function comingLater(path: string, title: string, route: Omit<Route, 'path'> = {}): Route {
  return {
    ...route,
    path,
    data: { ...route.data, comingLater: title },
    loadComponent: () => import('./coming-later.component').then(m => m.ComingLaterComponent),
  };
}
