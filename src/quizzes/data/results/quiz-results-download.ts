import type { QuizDownloadResultsType } from '../quizzes.enums';

export interface QuizResultsDownload {
  /** The quiz's. */
  name: string;
  quizId: number;
  /** null for everybody. */
  personId: number | null;
  attempt: number;
  quizDownloadResultsType: QuizDownloadResultsType;
  /** In seconds, negative east of UTC. */
  timezoneOffset?: number;
}
