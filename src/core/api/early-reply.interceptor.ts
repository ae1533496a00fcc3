import { type HttpEvent, type HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { type Observable, from, switchMap } from 'rxjs';
import { dropEarlyReplies, takeEarly } from './early-replies';

/** Answers with what the page's head has asked for already. */
export const earlyReplyInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.method !== 'GET') dropEarlyReplies();
  const url = request.urlWithParams;
  const early = takeEarly(url);
  if (!early) return next(request);
  return from(early).pipe(
    switchMap((reply): Observable<HttpEvent<unknown>> =>
      reply ? from([new HttpResponse({ ...reply, url })]) : next(request),
    ),
  );
};
