import type { PersonQuizStatus, QuizStatus, QuizType } from '../quizzes.enums';
import { BaseModel } from '~/core/models/base-model';

/** A quiz or survey. Its times are Unix seconds, 0 when they aren't set; scores are whole percents. */
export class Quiz extends BaseModel {
  /** 0 until it is saved. */
  id!: number;
  name!: string;
  quizType!: QuizType;
  status!: QuizStatus;
  startDate!: number;
  endDate!: number;
  maxAttempts!: number;
  /** 0: there is no pass mark. */
  minPassScore!: number;
  isRandQuestions!: boolean;
  isRandAnswers!: boolean;
  isShowResultAfterAllottedAttempts!: boolean;
  /** That the signed-in person has used. */
  attempts!: number;
  hasQuestions!: boolean;
  /** How many people it is for. */
  assignedUsers!: number;
  totalQuestions!: number;
  canShowResponses!: boolean;
  personQuizStatus!: PersonQuizStatus;
  score!: number;
  ownerId!: number;
  /** Its end has passed since it was loaded. */
  isExpired?: boolean;

  constructor(record?: Partial<Quiz>) {
    super(record);
  }
}

/** A quiz as somebody who answers it gets it. */
export class QuizDetails extends Quiz {}
