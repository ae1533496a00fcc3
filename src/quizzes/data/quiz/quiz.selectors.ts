import { createSelector } from '@ngxs/store';
import { QuizPermissionSelectors } from './quiz-permission.selectors';
import { QuizHelper } from './quiz.helper';
import { QuizState } from './quiz.state';
import { QuizStatus } from '../quizzes.enums';

/** What may be done with the open quiz. */
export class QuizSelectors {
  static readonly isInserted = createSelector([QuizState.quiz], quiz => QuizHelper.isInserted(quiz));

  static readonly canAssign = createSelector(
    [QuizPermissionSelectors.canViewAssign, QuizState.quiz],
    (canViewAssign, quiz) => canViewAssign && !!quiz && quiz.status !== QuizStatus.Completed,
  );

  static readonly canEdit = createSelector(
    [QuizPermissionSelectors.canEdit, QuizState.quiz, QuizSelectors.isInserted],
    (canEdit, quiz, isInserted) => canEdit && !!quiz && quiz.status !== QuizStatus.Completed && !isInserted,
  );
}
