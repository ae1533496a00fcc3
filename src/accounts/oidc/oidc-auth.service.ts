import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { BuildConfiguration } from '~/core/build/build-configuration';

export interface OidcReply {
  redirectUrl?: string | null;
}

/** Goes past the API's layers: the provider's flow has nothing to do with the client's session. */
@Injectable({ providedIn: 'root' })
export class OidcAuthService {
  private readonly http = inject(HttpClient);

  login(request: { userName: string; password: string; returnUrl?: string }) {
    return this.post('Login', request);
  }

  logout(request: object) {
    return this.post('Logout', request);
  }

  private post(call: string, request: object) {
    return this.http.post<OidcReply | null>(`${BuildConfiguration.serverOrigin}/api/OIDCAuth/${call}`, request);
  }
}
