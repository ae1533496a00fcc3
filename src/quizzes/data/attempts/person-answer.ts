import type { AnswerResult } from '../quizzes.enums';
import { BaseModel } from '~/core/models/base-model';

/** What somebody answered: an option, a text or a drawing. */
export class PersonAnswer extends BaseModel {
  /** Only of submitted answers; a review goes by it. */
  id?: number;
  /** The text typed, or the drawing's path. */
  content?: string | null;
  /** The chosen option; null when the question was skipped. */
  quizAnswerId!: number | null;
  quizId!: number;
  quizQuestionId!: number;
  /** Only in results. */
  result?: AnswerResult;

  constructor(record?: Partial<PersonAnswer>) {
    super(record);
  }
}
