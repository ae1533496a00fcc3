import { QuizAssignState } from './quiz-assign.state';
import { createAssigneePickerSelectors } from '~/shared/assign/assignment-selectors';

const { assignedUsersCount, tiles } = createAssigneePickerSelectors(QuizAssignState.quizAssign);

export class QuizAssignSelectors {
  static readonly assignedUsersCount = assignedUsersCount;
  static readonly tiles = tiles;
}
