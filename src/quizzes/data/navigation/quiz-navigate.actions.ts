import type { QuizListItem } from '../list/quiz-list-item';
import type { QuizBoardRoute } from '../quizzes.enums';

export class GetQuizNavigateModel {
  static readonly type = '[Quiz Navigate] Get quiz navigate model';
  constructor(readonly id: number) {}
}

/** Removes the data of a quiz that was loaded because the user opened a link to the quiz. */
export class ClearQuizNavigateModel {
  static readonly type = '[Quiz Navigate] Clear quiz navigate model';
}

export class SetCurrentBoardRoute {
  static readonly type = '[Quiz Navigate] Set current board route';
  constructor(readonly payload: QuizBoardRoute) {}
}

export class OpenQuizDependingOnAccessesAndItsStatus {
  static readonly type = '[Quiz Navigate] Open quiz depending on accesses and its status';
  constructor(readonly payload: QuizListItem) {}
}

export class BackToPreviousBoardRoute {
  static readonly type = '[Quiz Navigate] Back to previous board route';
}
