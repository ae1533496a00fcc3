import { inject } from '@angular/core';
import { type ActivatedRouteSnapshot, RedirectCommand, Router } from '@angular/router';
import { Store } from '@ngxs/store';
import { QuizRoutes } from '../navigation/quiz-routes';

/** Returns a guard that requires a permission. Users without it are redirected, by default to the list of quizzes. */
export function createPermissionGuard(
  permissionSelector: (...slices: any[]) => boolean,
  getRedirectPath: (quizId: number) => string[] = () => QuizRoutes.board(),
) {
  return ({ params }: ActivatedRouteSnapshot) => {
    const place = inject(Router).createUrlTree(getRedirectPath(Number(params['id'])));
    return inject(Store).selectSnapshot(permissionSelector) || new RedirectCommand(place);
  };
}
