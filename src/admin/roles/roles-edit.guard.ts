import { Injectable } from '@angular/core';
import { type ActivatedRouteSnapshot, createUrlTreeFromSnapshot } from '@angular/router';
import { select } from '@ngxs/store';
import { RoleRouteMode } from './data/role-route-mode';
import { RolesAccessSelectors } from './data/roles-access.selectors';

@Injectable()
export class RolesEditGuard {
  private readonly canEdit = select(RolesAccessSelectors.canEdit);

  canActivate(route: ActivatedRouteSnapshot) {
    return this.canEdit() || createUrlTreeFromSnapshot(route, ['..', RoleRouteMode.View]);
  }
}
