import type { PersonQuizStatus } from '../quizzes.enums';
import { NamedEntity } from '~/core/models/named-entity';

/** How somebody whom the quiz is for has done; its id is the person's. */
export class QuizIndividualResultListItem extends NamedEntity {
  quizStatus!: PersonQuizStatus;
  /** For this person. */
  isQuizExpired!: boolean;
  /** In percent; null until everything is marked. */
  score!: number | null;
  correctAnswers!: number;
  totalQuestions!: number;
  attempts!: number;
  /** Unix seconds. */
  completionDate!: number;

  constructor(record?: Partial<QuizIndividualResultListItem>) {
    super(record);
  }
}
