import { Injectable } from '@angular/core';
import type { ActivatedRouteSnapshot, Params, RouterStateSnapshot } from '@angular/router';
import type { RouterStateSerializer } from '@ngxs/router-plugin';

export interface SerializedRoute {
  params: Params;
  queryParams: Params;
  fragment: string | null;
  outlet: string;
  children: SerializedRoute[];
}

export interface SerializedRouterState {
  url: string;
  root: SerializedRoute;
}

@Injectable({ providedIn: 'root' })
export class CustomRouterStateSerializer implements RouterStateSerializer<SerializedRouterState> {
  serialize({ url, root }: RouterStateSnapshot): SerializedRouterState {
    return { url, root: serializeRoute(root) };
  }
}

function serializeRoute(route: ActivatedRouteSnapshot): SerializedRoute {
  const { params, queryParams, fragment, outlet, children } = route;
  return {
    params: { ...params },
    queryParams: { ...queryParams },
    fragment,
    outlet,
    children: children.map(serializeRoute),
  };
}
