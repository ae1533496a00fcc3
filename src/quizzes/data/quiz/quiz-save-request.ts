import type { Quiz } from './quiz';
import type { QuizAnswer } from '../questions/quiz-answer';
import type { QuizQuestion } from '../questions/quiz-question';

export type QuizQuestionSaveRequest = Pick<
  QuizQuestion,
  'id' | 'content' | 'fileSystemEntryId' | 'questionFileType' | 'orderIndex' | 'questionType' | 'responseType'
> & {
  /** The question itself, which is read as `name`. */
  title: string;
  quizId: number;
  answers: Pick<
    QuizAnswer,
    'id' | 'content' | 'fileSystemEntryId' | 'orderIndex' | 'isTrue' | 'quizId' | 'quizQuestionId' | 'answerLabel'
  >[];
};

/** The whole quiz: a question that is left out is deleted. */
export type QuizSaveRequest = Omit<
  Quiz,
  'assignedUsers' | 'attempts' | 'canShowResponses' | 'hasQuestions' | 'isExpired' | 'personQuizStatus'
> & { questions: QuizQuestionSaveRequest[] };
