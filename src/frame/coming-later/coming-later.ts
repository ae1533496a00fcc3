import type { Route } from '@angular/router';

/** Keeps the addresses of an area until its pages are built; a real route then takes this one's line. */
export function comingLater(path: string, title: string, route: Omit<Route, 'path'> = {}): Route {
  return {
    ...route,
    path,
    data: { ...route.data, comingLater: title },
    children: [
      { path: '**', loadComponent: () => import('./coming-later.component').then(m => m.ComingLaterComponent) },
    ],
  };
}
