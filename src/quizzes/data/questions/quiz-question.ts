import type { QuizAnswer } from './quiz-answer';
import type { AnswerResult, QuestionStatus, QuestionType, QuizResponseType } from '../quizzes.enums';
import type { FileKind } from '~/core/enums/files';
import { BaseModel } from '~/core/models/base-model';

export class QuizQuestion extends BaseModel {
  /** 0 until it is saved. */
  id!: number;
  name!: string;
  descr!: string | null;
  /** The path of its picture, or of its video's poster. */
  content!: string;
  fileSystemEntryId!: number;
  questionFileType!: FileKind;
  orderIndex!: number;
  questionType!: QuestionType;
  responseType!: QuizResponseType;
  answers!: QuizAnswer[];
  /** In results: how the person's answer was marked. */
  personResult?: AnswerResult;
  /** In a survey's results: the percentage of people without an answer. */
  unanswered?: number;
  status?: QuestionStatus;

  constructor(record?: Partial<QuizQuestion>) {
    super(record);
  }
}
