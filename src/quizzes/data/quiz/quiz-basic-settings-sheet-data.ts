import type { QuizGroup } from '../forms/quiz-forms';

export interface QuizBasicSettingsSheetData {
  quizForm: QuizGroup;
  ownerId: number;
  readonlyMode: boolean;
  /** Locks the pass mark and the number of attempts, because the quiz is active or has results. */
  disableEditMinPassScore: boolean;
  /** Locks the start, the order of questions and options, and when results are shown, because the quiz is active. */
  disableStartDateTime: boolean;
  showOverallResults: boolean;
}
