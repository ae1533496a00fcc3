import type { ActivatedRouteSnapshot, Router, RouterStateSnapshot } from '@angular/router';
import { vacantSegment } from '~/core/enums/routes';

/** Whether the frame of an area stands, with or without a page. */
export function isFramed(state: RouterStateSnapshot) {
  return !!frameOf(state);
}

/** The area's own address. */
export function areaUrl(url: string) {
  return sectionOf(url).split('/', 2).join('/');
}

/** Where the frame of an address's area stands without a page. */
export function vacantUrl(url: string) {
  return `${areaUrl(url)}/${vacantSegment}`;
}

export function isVacant(url: string) {
  return sectionOf(url) === vacantUrl(url);
}

/** Whether a move takes the open page out of its frame. Changes within a page are that page's own business. */
export function leavesPage({ url: openUrl, routerState }: Router, url: string, target?: RouterStateSnapshot) {
  // Until the code of the next page is there, nothing but its address is known.
  if (!target) return sectionOf(url) !== sectionOf(openUrl);
  const page = pageOf(routerState.snapshot);
  return !page || page !== pageOf(target);
}

/** The area, and the entry of its menu. */
export function sectionOf(url: string) {
  return url.split(/[?#;]/)[0].split('/', 3).join('/');
}

function frameOf({ root }: RouterStateSnapshot) {
  const isFrame = ({ routeConfig }: ActivatedRouteSnapshot) =>
    routeConfig?.children?.some(({ path }) => path === vacantSegment);
  let route: ActivatedRouteSnapshot | null = root;
  while (route && !isFrame(route)) route = route.firstChild;
  return route;
}

/** The outermost route in the frame that shows anything. */
function pageOf(state: RouterStateSnapshot) {
  let route = frameOf(state)?.firstChild;
  while (route && !route.routeConfig?.component && !route.routeConfig?.loadComponent) route = route.firstChild;
  return route?.routeConfig;
}
