import { BaseModel } from '~/core/models/base-model';

/** One of a question's options. */
export class QuizAnswer extends BaseModel {
  /** 0 until it is saved. */
  id!: number;
  /** The text; of a photo or drawing its path, of a video its poster's. */
  content!: string | null;
  fileSystemEntryId?: number | null;
  /** From 1. */
  orderIndex!: number;
  isTrue!: boolean;
  quizId!: number;
  quizQuestionId!: number;
  /** Stands below a photo or video. */
  answerLabel?: string | null;
  /** In results: the person chose it. */
  isSelected?: boolean;
  /** In a survey's results: the percentage of people who chose it. */
  popularity?: number;
  isMostPopular?: boolean;

  constructor(record?: Partial<QuizAnswer>) {
    super(record);
  }
}
