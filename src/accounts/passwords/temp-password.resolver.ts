import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { EmailedLinks } from '~/accounts/data/emailed-links';
import { ValidateTempPassword } from '~/core/session/current-user.actions';
import { CurrentUserState } from '~/core/session/current-user.state';

export type TempPasswordCredentials = ValidateTempPassword['payload'];

export function credentialsIn({ params }: ActivatedRouteSnapshot): TempPasswordCredentials {
  return { id: params['id'], tempPassword: params['pass'] };
}

/** Makes the link's person the current one, without a session. */
@Injectable({ providedIn: 'root' })
export class TempPasswordResolver {
  private readonly links = inject(EmailedLinks);

  resolve(route: ActivatedRouteSnapshot) {
    const validation = new ValidateTempPassword(credentialsIn(route));
    return this.links.load(validation, CurrentUserState.user, 'CHANGE_PASSWORD.LINK_EXPIRED');
  }
}
