import type { FileKind } from '../../../src/core/enums/files';
import type { QuestionType, QuizResponseType } from '../../../src/quizzes/data/quizzes.enums';
import { nextId, type World } from '../world';
import type { Quiz } from './quizzes';

export interface Question {
  id: number;
  name: string;
  /** The path of its picture, or of its video's poster. */
  content: string;
  fileSystemEntryId: number;
  questionFileType: FileKind;
  questionType: QuestionType;
  responseType: QuizResponseType;
  /** In their order, like the questions. */
  answers: Option[];
}

export interface Option {
  id: number;
  content: string | null;
  fileSystemEntryId: number | null;
  isTrue: boolean;
  answerLabel: string | null;
}

/** What has no id yet gets one. */
export function storeQuestions(world: World, quiz: Quiz, questions: Question[]) {
  const all = world.quizzes.flatMap(other => other.questions);
  let questionId = nextId(all);
  let optionId = nextId(all.flatMap(({ answers }) => answers));
  quiz.questions = questions.map(question => ({
    ...question,
    id: question.id || questionId++,
    answers: question.answers.map(option => ({ ...option, id: option.id || optionId++ })),
  }));
}

/** For a copy, which must not take them from the first one. */
export const withoutIds = (questions: Question[]): Question[] =>
  questions.map(question => ({
    ...question,
    id: 0,
    answers: question.answers.map(option => ({ ...option, id: 0 })),
  }));

/** The pictures and videos that the questions show. */
export const fileIdsIn = ({ questions }: Pick<Quiz, 'questions'>) =>
  questions.flatMap(question => [question, ...question.answers]).map(({ fileSystemEntryId }) => fileSystemEntryId);
