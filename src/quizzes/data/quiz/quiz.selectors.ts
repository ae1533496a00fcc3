import { createSelector } from '@ngxs/store';
import type { Quiz } from './quiz';
import { QuizPermissionSelectors } from './quiz-permission.selectors';
import { QuizHelper } from './quiz.helper';
import { QuizStatus } from '../quizzes.enums';

/**
 * Selectors for what the user may do with a quiz. The page passes the quiz, because the store may already contain the
 * quiz that opens next.
 */
export class QuizSelectors {
  static canAssign({ status }: Quiz) {
    return createSelector(
      [QuizPermissionSelectors.canViewAssign],
      canViewAssign => canViewAssign && status !== QuizStatus.Completed,
    );
  }

  static canEdit(quiz: Quiz) {
    const isEditable = quiz.status !== QuizStatus.Completed && !QuizHelper.isInserted(quiz);
    return createSelector([QuizPermissionSelectors.canEdit], canEdit => canEdit && isEditable);
  }
}
