import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, of, switchMap, tap } from 'rxjs';
import { BuildConfiguration } from '~/core/build/build-configuration';
import type { CurrentUser } from '~/core/models/current-user';
import { OpenTabsService } from '~/core/navigation/open-tabs.service';

export interface OidcReply {
  redirectUrl?: string | null;
}

/** Signs users in to other applications, with the account that they have in this app. */
@Injectable({ providedIn: 'root' })
export class OidcAuthService {
  // Don't extend `ErrorHandlingApiService`, because it would end the user's session in this app whenever the server
  // refuses to sign the user in to another application.
  private readonly http = inject(HttpClient);
  private readonly tabs = inject(OpenTabsService);
  private readonly api = `${BuildConfiguration.serverOrigin}/api`;

  login(request: { userName: string; password: string; returnUrl?: string }) {
    return this.postToOidc('Login', request).pipe(switchMap(reply => this.notifyTabsOfUser().pipe(map(() => reply))));
  }

  logout(request: object) {
    return this.postToOidc('Logout', request);
  }

  /** Tells the other open tabs which user is signed in now, because all tabs share one session. */
  private notifyTabsOfUser(): Observable<unknown> {
    return this.http.get<CurrentUser | null>(`${this.api}/Authorization/CheckCurrent`).pipe(
      tap(person => person && this.tabs.announceUserToOtherTabs(person.id)),
      catchError(() => of(null)),
    );
  }

  private postToOidc(call: string, request: object) {
    return this.http.post<OidcReply | null>(`${this.api}/OIDCAuth/${call}`, request);
  }
}
