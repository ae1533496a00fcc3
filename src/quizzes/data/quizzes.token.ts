import { StateToken } from '@ngxs/store';
import type { QuizPersonAnswers } from './attempts/quiz-person-answers';
import type { QuizListItem } from './list/quiz-list-item';
import type { QuizNavigation } from './navigation/quiz-navigation';
import type { QuizQuestion } from './questions/quiz-question';
import type { Quiz, QuizDetails } from './quiz/quiz';
import type { QuizPart } from './quiz/quiz-part';
import type { QuizBoardRoute, QuizStatus, QuizType } from './quizzes.enums';
import type { QuizIndividualResult } from './results/quiz-individual-result';
import type { QuizIndividualResultListItem } from './results/quiz-individual-result-list-item';
import type { ViewMode } from '~/core/enums/layout';
import type { Assign } from '~/core/models/assign';

// The slices of the quizzes read each other through these tokens; the frame and the wall read the lists.

export interface QuizzesStateModel {
  all: QuizListItem[];
  /** The board whose quizzes these are. */
  listedRoute: QuizBoardRoute | null;
  /** Null until the server has told. */
  administrativeCount: number | null;
  completeCount: number | null;
  isLoading: boolean;
  /** The page shows that in place of the list. */
  hasFailed: boolean;
  /** The search that has found them. They stay when a later load of the same fails. */
  shownFor: string | null;
  query: string;
}

export interface QuizLayoutStateModel {
  /** Of the next new quiz. Null until somebody has chosen it since the page was loaded. */
  quizType: QuizType | null;
  mode: ViewMode;
}

export interface QuizNavigateStateModel {
  quizNavigate: QuizNavigation | null;
  /** The board from which quizzes are opened. */
  boardRoute: QuizBoardRoute;
}

/** The quiz in the editor, or whose results everybody's are. */
export interface QuizStateModel {
  isSaving: boolean;
  quiz: Quiz | null;
  /** As the server told it last. */
  quizStatus: QuizStatus | null;
}

export interface QuizQuestionsStateModel extends QuizPart {
  quizQuestions: QuizQuestion[];
}

export interface QuizAssignStateModel extends QuizPart {
  quizAssign: Partial<Assign> | null;
}

/** The quiz that the person answers, or whose results are their own. */
export interface QuizDetailsStateModel {
  quizDetails: QuizDetails | null;
}

export interface QuizPersonAnswersStateModel extends QuizPart {
  quizPersonAnswers: QuizPersonAnswers | null;
}

export interface QuizIndividualResultsStateModel extends QuizPart {
  /** The attempt that shows. */
  attemptNumber: number;
  /** Whose attempts show; 0 or null for nobody's. */
  selectedPersonId: number | null;
  quizIndividualResults: QuizIndividualResult[];
}

export interface QuizIndividualResultListStateModel extends QuizPart {
  quizIndividualResultList: QuizIndividualResultListItem[];
}

export const QUIZZES_STATE = new StateToken<QuizzesStateModel>('quizzesState');
export const QUIZ_LAYOUT_STATE = new StateToken<QuizLayoutStateModel>('quizLayoutState');
export const QUIZ_NAVIGATE_STATE = new StateToken<QuizNavigateStateModel>('quizNavigateState');
export const QUIZ_STATE = new StateToken<QuizStateModel>('quizState');
export const QUIZ_QUESTIONS_STATE = new StateToken<QuizQuestionsStateModel>('quizQuestionsState');
export const QUIZ_ASSIGN_STATE = new StateToken<QuizAssignStateModel>('quizAssignState');
export const QUIZ_DETAILS_STATE = new StateToken<QuizDetailsStateModel>('quizDetailsState');
export const QUIZ_PERSON_ANSWERS_STATE = new StateToken<QuizPersonAnswersStateModel>('quizPersonAnswersState');
export const QUIZ_RESULTS_STATE = new StateToken<QuizIndividualResultsStateModel>('quizIndividualResultsState');
export const QUIZ_RESULT_LIST_STATE = new StateToken<QuizIndividualResultListStateModel>(
  'quizIndividualResultListState',
);
