import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { RoleListItem } from './role-list-item';
import { RoleTileModel } from './role-tile-model';
import type { RoleUser } from './role-user';
import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { TileModel } from '~/core/models/tile-model';

@Injectable({ providedIn: 'root' })
export class RoleTileHelper {
  private readonly translate = inject(TranslateService);

  convertRoles(roles: readonly RoleListItem[] | null) {
    return (roles ?? []).map(role => this.converTileModel(role));
  }

  converTileModel({ id, name, count }: RoleListItem) {
    const quantity = count ?? 0;
    if (count === undefined || quantity < 0) return new RoleTileModel({ id, name });
    const details = [this.translate.instant('ROLES.ASSIGN.USERS', { quantity })];
    return new RoleTileModel({ id, name, details, count: quantity });
  }

  convertUsers(users: readonly RoleUser[] | null) {
    return (users ?? []).map(
      user => new TileModel({ id: user.personId, name: PersonNameHelper.getFullname(user), photo: user.photo }),
    );
  }
}
