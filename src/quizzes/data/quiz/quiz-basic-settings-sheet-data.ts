import type { QuizGroup } from '../forms/quiz-forms';

export interface QuizBasicSettingsSheetData {
  quizForm: QuizGroup;
  ownerId: number;
  readonlyMode: boolean;
  /** Attempts and pass mark stay as they are: somebody has submitted. */
  disableEditMinPassScore: boolean;
  /** The quiz has begun. */
  disableStartDateTime: boolean;
  showOverallResults: boolean;
}
