import { type HttpEvent, type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { type Observable, from, switchMap } from 'rxjs';
import { dropEarlyReplies, takeEarly } from './early-replies';

/** Sent by POST, though they change nothing. */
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
    switchMap((reply): Observable<HttpEvent<unknown>> =>
      reply ? from([new HttpResponse({ ...reply, url })]) : next(request),
    ),
  );
};
