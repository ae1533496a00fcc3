import { createSelector } from '@ngxs/store';
import { QuizRoute } from '~/quizzes/data/quizzes.enums';
import { QUIZZES_STATE, QUIZ_NAVIGATE_STATE } from '~/quizzes/data/quizzes.token';

/** Quizzes are searched unless the team has none at all. */
export const areQuizzesSearched = createSelector([QUIZZES_STATE, QUIZ_NAVIGATE_STATE], (quizzes, navigation) => {
  // The slices come with the feature's pages.
  if (!quizzes || !navigation) return false;
  const { all, administrativeCount, completeCount, isLoading, query } = quizzes;
  const hasAny = all.length > 0 || administrativeCount !== 0 || completeCount !== 0;
  return hasAny || isLoading || !!query || navigation.boardRoute !== QuizRoute.Board;
});
