import type { QuizGroup } from '../forms/quiz-forms';

export interface QuizBasicSettingsSheetData {
  quizForm: QuizGroup;
  ownerId: number;
  readonlyMode: boolean;
  /** Locks the pass mark and the number of attempts, because the quiz is active or has results. */
  disableEditMinPassScore: boolean;
  /** Locks the settings that can't be changed after the quiz has started, such as its start time. */
  disableStartDateTime: boolean;
  showOverallResults: boolean;
}
