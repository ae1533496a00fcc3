import { QuizAssignState } from './quiz-assign.state';
import { assignmentSelectors } from '~/shared/assign/assignment-selectors';

const { groups, members, assignedUsersCount } = assignmentSelectors(QuizAssignState.quizAssign);

export class QuizAssignSelectors {
  static readonly groups = groups;
  static readonly members = members;
  static readonly assignedUsersCount = assignedUsersCount;
}
