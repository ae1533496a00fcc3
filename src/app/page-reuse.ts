import { type ActivatedRouteSnapshot, BaseRouteReuseStrategy } from '@angular/router';

/**
 * The router keeps a page when only a parameter of its address changes. A route whose data names that parameter as
 * `pagePer` has a new page for each of its values, so that no work on one record ends up in another.
 */
export class PageReuse extends BaseRouteReuseStrategy {
  override shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot) {
    const parameter = future.routeConfig?.data?.['pagePer'];
    const isSameRecord = !parameter || future.params[parameter] === current.params[parameter];
    return isSameRecord && super.shouldReuseRoute(future, current);
  }
}
