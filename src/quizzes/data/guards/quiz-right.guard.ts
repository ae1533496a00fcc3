import { inject } from '@angular/core';
import { RedirectCommand, Router } from '@angular/router';
import { Store } from '@ngxs/store';
import { QuizRoutes } from '../quiz-routes';

/** Leads whoever lacks the right to their own board. */
export function needsRight(right: (...slices: any[]) => boolean) {
  return () => {
    const board = inject(Router).createUrlTree(QuizRoutes.board());
    return inject(Store).selectSnapshot(right) || new RedirectCommand(board);
  };
}
