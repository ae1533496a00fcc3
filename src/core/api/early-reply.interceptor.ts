import { HttpErrorResponse, type HttpEvent, type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { type Observable, from, of, switchMap, throwError } from 'rxjs';
import { dropEarlyReplies, takeEarly } from './early-replies';

/** The server's names for what only reads, though it is sent by POST. */
const searches = /\/(Search|Files|Get\w*)$/;

/** Answers with what the page's head has asked for already. */
export const earlyReplyInterceptor: HttpInterceptorFn = (request, next) => {
  const { method, urlWithParams: url } = request;
  if (method !== 'GET') {
    if (!searches.test(url)) dropEarlyReplies();
    return next(request);
  }
  const early = takeEarly(url);
  if (!early) return next(request);
  return from(early).pipe(
    switchMap((reply): Observable<HttpEvent<unknown>> => {
      if (!reply) return next(request);
      const { body, ...line } = reply;
      return reply.status < 400
        ? of(new HttpResponse({ ...line, body, url }))
        : throwError(() => new HttpErrorResponse({ ...line, error: body, url }));
    }),
  );
};
