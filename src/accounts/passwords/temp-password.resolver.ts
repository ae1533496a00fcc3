import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { EmailedLinks } from '~/accounts/data/emailed-links';
import { ValidateTempPassword } from '~/core/session/current-user.actions';
import { CurrentUserState } from '~/core/session/current-user.state';

export type TempPasswordCredentials = ValidateTempPassword['payload'];

export function getLinkCredentials({ params }: ActivatedRouteSnapshot): TempPasswordCredentials {
  return { id: params['id'], tempPassword: params['pass'] };
}

/**
 * Checks a link for setting a new password. Stores the recipient of the email as the current user, but doesn't sign in.
 */
@Injectable({ providedIn: 'root' })
export class TempPasswordResolver {
  private readonly links = inject(EmailedLinks);

  resolve(route: ActivatedRouteSnapshot) {
    const validation = new ValidateTempPassword(getLinkCredentials(route));
    return this.links.resolveEmailedLink(validation, CurrentUserState.user, 'CHANGE_PASSWORD.LINK_EXPIRED');
  }
}
