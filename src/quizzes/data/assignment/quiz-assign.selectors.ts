import { QuizAssignState } from './quiz-assign.state';
import { assignmentSelectors } from '~/shared/assign/assignment-selectors';

const { assignedUsersCount, tiles } = assignmentSelectors(QuizAssignState.quizAssign);

export class QuizAssignSelectors {
  static readonly assignedUsersCount = assignedUsersCount;
  static readonly tiles = tiles;
}
