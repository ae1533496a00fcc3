import type { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { type Observable, catchError, map, switchMap, tap, throwError } from 'rxjs';
import type { RequestHeaders } from './base-api.service';
import { ErrorHandlingApiService } from './error-handling-api.service';
import { type Mapper, mapReply, unchanged } from './mapper';
import { AppConstants } from '~/core/build/app-constants';
import * as HubActions from '~/hub/hub.actions';
import { IpcService } from '~/hub/ipc/ipc.service';

/** Keeps replies in the desktop's offline store and answers from it while no server can be reached. */
export abstract class OfflineApiService extends ErrorHandlingApiService {
  protected readonly ipcService = inject(IpcService);

  override httpGet<Reply>(path: string, mapper: Mapper<Reply>, headers?: RequestHeaders) {
    return this.keep(super.httpGet(path, unchanged(), headers), 'GET', path, mapper);
  }

  override httpPost<Reply>(path: string, mapper: Mapper<Reply>, body?: unknown, headers?: RequestHeaders) {
    const reply = super.httpPost(path, unchanged(), body, headers).pipe(
      catchError(failure => {
        if (!AppConstants.isNative) this.store.dispatch(new HubActions.HubAddOfflineAction(path, [body]));
        return throwError(() => failure);
      }),
    );
    return this.keep(reply, 'POST', path, mapper, body);
  }

  override httpLightPost<Reply>(path: string, mapper: Mapper<Reply>, body?: unknown) {
    return this.keep(super.httpLightPost(path, unchanged(), body), 'POST', path, mapper, body);
  }

  override httpPut<Reply>(path: string, mapper: Mapper<Reply>, body?: unknown, headers?: RequestHeaders) {
    return this.keep(super.httpPut(path, unchanged(), body, headers), 'PUT', path, mapper, body);
  }

  override httpLightPut<Reply>(path: string, mapper: Mapper<Reply>) {
    return this.keep(super.httpLightPut(path, unchanged()), 'PUT', path, mapper);
  }

  private keep<Reply>(reply: Observable<unknown>, method: string, path: string, mapper: Mapper<Reply>, body?: unknown) {
    return reply.pipe(
      tap(value => this.ipcService.updateOfflineData(path, method, body, value)),
      catchError((failure: HttpErrorResponse) =>
        failure.status === 0 ? this.offlineAnswer(failure, path, method, body) : throwError(() => failure),
      ),
      map(value => mapReply(value, mapper)),
    );
  }

  /** Without a stored answer the failure stays one. */
  private offlineAnswer(failure: HttpErrorResponse, path: string, method: string, body: unknown) {
    return this.ipcService
      .getOfflineData(path, method, body)
      .pipe(switchMap(answer => (answer === null ? throwError(() => failure) : [answer])));
  }
}
