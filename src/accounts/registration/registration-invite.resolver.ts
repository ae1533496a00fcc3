import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import { GetRegistrationInvite } from './data/registration.actions';
import { RegistrationSelectors } from './data/registration.selectors';
import { EmailedLinks } from '~/accounts/data/emailed-links';

@Injectable({ providedIn: 'root' })
export class RegistrationInviteResolver {
  private readonly links = inject(EmailedLinks);

  resolve({ params }: ActivatedRouteSnapshot) {
    const load = new GetRegistrationInvite(params['guid']);
    return this.links.resolveEmailedLink(load, RegistrationSelectors.registrationInvite, 'INVITATION.GONE');
  }
}
