import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, tap } from 'rxjs';
import { BuildConfiguration } from '~/core/build/build-configuration';
import type { CurrentUser } from '~/core/models/current-user';
import { OpenTabsService } from '~/core/navigation/open-tabs.service';

export interface OidcReply {
  redirectUrl?: string | null;
}

/** Goes past the API's layers: no failure of the provider's flow says anything about the client's session. */
@Injectable({ providedIn: 'root' })
export class OidcAuthService {
  private readonly http = inject(HttpClient);
  private readonly tabs = inject(OpenTabsService);
  private readonly api = `${BuildConfiguration.serverOrigin}/api`;

  login(request: { userName: string; password: string; returnUrl?: string }) {
    return this.post('Login', request).pipe(switchMap(reply => this.tellTabs().pipe(map(() => reply))));
  }

  logout(request: object) {
    return this.post('Logout', request);
  }

  /** The browser's other tabs have the same session, which may have been somebody else's. */
  private tellTabs(): Observable<unknown> {
    return this.http.get<CurrentUser | null>(`${this.api}/Authorization/CheckCurrent`).pipe(
      tap(person => person && this.tabs.announce(person.id)),
      catchError(() => of(null)),
    );
  }

  private post(call: string, request: object) {
    return this.http.post<OidcReply | null>(`${this.api}/OIDCAuth/${call}`, request);
  }
}
