import { inject } from '@angular/core';
import { type ActivatedRouteSnapshot, RedirectCommand, Router } from '@angular/router';
import { Store } from '@ngxs/store';
import { QuizRoutes } from '../navigation/quiz-routes';

/** Leads whoever lacks the right elsewhere: to their own board, unless the quiz has a page for them. */
export function needsRight(
  right: (...slices: any[]) => boolean,
  placeOf: (quizId: number) => string[] = () => QuizRoutes.board(),
) {
  return ({ params }: ActivatedRouteSnapshot) => {
    const place = inject(Router).createUrlTree(placeOf(Number(params['id'])));
    return inject(Store).selectSnapshot(right) || new RedirectCommand(place);
  };
}
