import type { PersonQuizStatus, QuizStatus, QuizType } from '../quizzes.enums';
import { BaseModel } from '~/core/models/base-model';

/** A quiz in a list. Its times are Unix seconds. */
export class QuizListItem extends BaseModel {
  id!: number;
  name!: string;
  quizType!: QuizType;
  status!: QuizStatus;
  personQuizStatus!: PersonQuizStatus;
  /** To the signed-in person. */
  isAssigned!: boolean;
  /** Some answers wait for a mark of the signed-in person. */
  needGrading!: boolean;
  attepmtsUsed!: number;
  attemptCount!: number;
  /** Of the attempt that the person has begun. */
  answersCount!: number;
  questionsCount!: number;
  /** Answers that wait for a mark. */
  gradeCount!: number;
  startDate!: number;
  endDate!: number;
  updateTime!: number;
  /** When the person submitted it. */
  passDate!: number;
  ownerName!: string;
  /** Made by the client. */
  subtitle?: string;

  constructor(record?: Partial<QuizListItem>) {
    super(record);
  }
}
