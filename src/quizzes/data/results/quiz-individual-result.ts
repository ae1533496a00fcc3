import type { PersonAnswer } from '../attempts/person-answer';
import { BaseModel } from '~/core/models/base-model';

/** One submitted attempt. */
export class QuizIndividualResult extends BaseModel {
  id!: number;
  personId!: number;
  /** From 1; 0 stands for somebody who never submitted. */
  attemptNumber!: number;
  /** Unix seconds. */
  submitDate!: number;
  /** In percent; null until everything is marked. */
  score!: number | null;
  correctAnswers!: number;
  /** Texts or drawings wait for a mark. */
  needReview!: boolean;
  personAnswers!: PersonAnswer[];

  constructor(record?: Partial<QuizIndividualResult>) {
    super(record);
  }
}
