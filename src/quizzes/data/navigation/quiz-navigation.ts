import type { QuizStatus } from '../quizzes.enums';
import { NamedEntity } from '~/core/models/named-entity';

/** What decides on which page a link to a quiz ends. */
export class QuizNavigation extends NamedEntity {
  status!: QuizStatus;
  isAssigned!: boolean;
  attepmtsUsed!: number;
  /** The attempt that the link is about. */
  attemptReviewed?: number | null;

  constructor(record?: Partial<QuizNavigation>) {
    super(record);
  }
}
