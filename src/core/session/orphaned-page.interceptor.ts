import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { NEVER } from 'rxjs';
import { CurrentUserState } from './current-user.state';

/**
 * A page whose person is gone only waits for the next one to load. What it still had to send, as the messages after a
 * slow one, would go out in the name of whoever has the session by then.
 */
export const orphanedPageInterceptor: HttpInterceptorFn = (request, next) =>
  inject(CurrentUserState).isPageOrphaned ? NEVER : next(request);
