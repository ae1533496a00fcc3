import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { firstValueFrom, mergeMap, timeout, timer } from 'rxjs';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';

/** How long, in milliseconds, a server may keep silent before an attempt counts as failed. */
export const serverPatience = 6_000;

const path = 'Authorization/GetCurrent';

/** Finds out whether the server is back, and whether it still knows the session. */
@Injectable({ providedIn: 'root' })
export class ServerSearchService extends ErrorHandlingApiService {
  /**
   * Fails unless the server answers an ordinary request. Browsers hold back a page's sockets for seconds
   * after several have failed, so none should be tried while the server is away.
   */
  async findServer() {
    const ask = () => this.http.get(this.apiRelativePath + path, { headers: { 'cache-control': 'no-cache' } });
    // A request may hang on a connection that died with the former network; the next one takes another.
    const answer = timer(0, 1_000).pipe(mergeMap(ask), timeout({ first: serverPatience }));
    await firstValueFrom(answer).catch((failure: HttpErrorResponse) => {
      const isThere = failure.status && failure.status < 500;
      if (!isThere) throw failure;
      this.handleError(failure, path);
    });
  }
}
