import { QuizStatus, QuizType } from '../../../src/quizzes/data/quizzes.enums';
import type { Audience } from '../library/sharing';
import { now } from '../time';
import { nextId, type World } from '../world';
import type { Attempt, Begun } from './attempts';
import type { Question } from './questions';

/** A quiz or survey. Its moments are Unix seconds, 0 when they aren't set. */
export interface Quiz extends Settings {
  id: number;
  programId: number;
  ownerId: number;
  quizType: QuizType;
  questions: Question[];
  assigned: Audience;
  attempts: Attempt[];
  begun: Begun[];
  /** Its people have been asked to answer. */
  isOpen: boolean;
  updateTime: number;
}

/** What its author can set, besides the questions. */
export interface Settings {
  name: string;
  startDate: number;
  endDate: number;
  maxAttempts: number;
  /** In percent; 0 for none. */
  minPassScore: number;
  isRandQuestions: boolean;
  isRandAnswers: boolean;
  isShowResultAfterAllottedAttempts: boolean;
}

export type NewQuiz = Partial<Quiz> & Pick<Quiz, 'programId' | 'ownerId' | 'name'>;

export function addQuiz(world: World, details: NewQuiz) {
  const quiz: Quiz = {
    id: nextId(world.quizzes),
    quizType: QuizType.Quiz,
    startDate: 0,
    endDate: 0,
    maxAttempts: 1,
    minPassScore: 0,
    isRandQuestions: false,
    isRandAnswers: false,
    isShowResultAfterAllottedAttempts: false,
    questions: [],
    assigned: { personIds: [], groupIds: [] },
    attempts: [],
    begun: [],
    isOpen: false,
    updateTime: now(),
    ...details,
  };
  quiz.isOpen = statusOf(quiz) === QuizStatus.Active;
  world.quizzes.push(quiz);
  return quiz;
}

export const quizById = (world: World, id: number) => world.quizzes.find(quiz => quiz.id === id);

export const isGraded = ({ quizType }: Quiz) => [QuizType.Quiz, QuizType.InsertedQuiz].includes(quizType);

/** Made elsewhere: only whom it is for can be changed. */
export const isInserted = ({ quizType }: Quiz) => [QuizType.InsertedQuiz, QuizType.InsertedSurvey].includes(quizType);

export function statusOf({ startDate, endDate }: Quiz) {
  if (!startDate && !endDate) return QuizStatus.Draft;
  if (startDate > now()) return QuizStatus.Scheduled;
  return endDate && endDate <= now() ? QuizStatus.Completed : QuizStatus.Active;
}
