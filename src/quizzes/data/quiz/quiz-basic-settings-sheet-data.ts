import type { QuizGroup } from '../forms/quiz-forms';

export interface QuizBasicSettingsSheetData {
  quizForm: QuizGroup;
  ownerId: number;
  readonlyMode: boolean;
  /** Locks the pass mark and the number of attempts, because the quiz is active or has results. */
  disableEditMinPassScore: boolean;
  /** While the quiz is active, locks its start time, its random order, and when the right answers are shown. */
  disableStartDateTime: boolean;
  showOverallResults: boolean;
}
