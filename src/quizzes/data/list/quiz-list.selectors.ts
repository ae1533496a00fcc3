import { createSelector } from '@ngxs/store';
import type { QuizListItem } from './quiz-list-item';
import { QuizzesState } from './quizzes.state';
import { QuizNavigateState } from '../navigation/quiz-navigate.state';
import { PersonQuizStatus, type QuizBoardRoute, QuizRoute, QuizStatus } from '../quizzes.enums';
import { NamedEntity } from '~/core/models/named-entity';
import type { SelectionStatusItem } from '~/shared/directories/data/selection-status-item';

/** The list, while its board is the open one. */
function listOn(route: QuizBoardRoute) {
  return createSelector([QuizzesState.all, QuizNavigateState.boardRoute], (all, boardRoute) =>
    boardRoute === route ? all : [],
  );
}

/** Which quiz stands in which list. */
export class QuizListSelectors {
  static readonly all = QuizzesState.all;
  static readonly administrativeCount = createSelector([QuizzesState.administrativeCount], count => count ?? 0);
  static readonly completeCount = createSelector([QuizzesState.completeCount], count => count ?? 0);
  static readonly isLoading = QuizzesState.isLoading;
  static readonly hasFailed = QuizzesState.hasFailed;
  static readonly search = QuizzesState.search;

  static readonly boardQuizzes = listOn(QuizRoute.Board);

  static readonly draftQuizzes = createSelector([QuizListSelectors.boardQuizzes], quizzes =>
    sortBy(
      quizzes.filter(({ status }) => status === QuizStatus.Draft),
      'name',
    ),
  );

  static readonly activeQuizzes = createSelector([QuizListSelectors.boardQuizzes], quizzes =>
    sortBy(
      quizzes.filter(quiz => isOpenTo(quiz) && !isBegun(quiz)),
      'name',
    ),
  );

  static readonly incompleteQuizzes = createSelector([QuizListSelectors.boardQuizzes], quizzes =>
    sortBy(
      quizzes.filter(quiz => isOpenTo(quiz) && isBegun(quiz)),
      'endDate',
    ),
  );

  static readonly needGradingQuizzes = createSelector([QuizListSelectors.boardQuizzes], quizzes =>
    sortBy(
      quizzes.filter(({ needGrading }) => needGrading),
      'name',
    ),
  );

  static readonly administrativeQuizzes = createSelector([listOn(QuizRoute.Administrative)], quizzes =>
    sortBy(quizzes, 'name'),
  );

  static readonly completeQuizzes = createSelector([listOn(QuizRoute.Complete)], quizzes =>
    sortBy(quizzes, 'endDate').reverse(),
  );

  static readonly quizList = createSelector([QuizzesState.all], quizzes =>
    quizzes.map(({ id, name }) => new NamedEntity({ id, name })),
  );

  /** In the order in which a selection by Shift walks the board: row by row. */
  static readonly selectionItems = createSelector(
    [
      QuizListSelectors.draftQuizzes,
      QuizListSelectors.activeQuizzes,
      QuizListSelectors.incompleteQuizzes,
      QuizListSelectors.needGradingQuizzes,
      QuizListSelectors.administrativeQuizzes,
      QuizListSelectors.completeQuizzes,
    ],
    (...columns) => rowByRow(columns).map(({ id, name }): SelectionStatusItem => ({ id, name, isFolder: false })),
  );
}

function isOpenTo({ isAssigned, status }: QuizListItem) {
  return isAssigned && status === QuizStatus.Active;
}

function isBegun({ personQuizStatus }: QuizListItem) {
  return personQuizStatus === PersonQuizStatus.InProgress;
}

/** By character code, capitals first; whatever lacks the field comes last. */
function sortBy(quizzes: readonly QuizListItem[], field: 'name' | 'endDate') {
  return [...quizzes].sort((a, b) => {
    const [first, second] = [a[field], b[field]];
    if (first === second) return 0;
    if (first == null || second == null) return first == null ? 1 : -1;
    return first < second ? -1 : 1;
  });
}

function rowByRow<Item>(columns: readonly (readonly Item[])[]) {
  const rows = Math.max(...columns.map(({ length }) => length));
  return Array.from({ length: rows }, (_, row) => columns.flatMap(column => column.slice(row, row + 1))).flat();
}
