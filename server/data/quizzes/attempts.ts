import { AnswerResult, PersonQuizStatus, QuestionType } from '../../../src/quizzes/data/quizzes.enums';
import { now } from '../time';
import { nextId } from '../world';
import type { Question } from './questions';
import { isGraded, type Quiz } from './quizzes';

/** One that a person has submitted. */
export interface Attempt {
  id: number;
  personId: number;
  /** From 1. */
  number: number;
  submitTime: number;
  answers: MarkedAnswer[];
}

/** What a person has saved and not submitted. */
export interface Begun {
  personId: number;
  answers: Answer[];
}

/** A chosen option, a text or a drawing. */
export interface Answer {
  quizQuestionId: number;
  quizAnswerId: number;
  content: string | null;
}

export interface MarkedAnswer extends Omit<Answer, 'quizAnswerId'> {
  id: number;
  /** null: the question was skipped. */
  quizAnswerId: number | null;
  result: AnswerResult;
}

const { Correct, Incorrect, NotReviewed, Unanswered } = AnswerResult;

/** What people write or draw, a coach has to look at. */
export const isFree = ({ questionType }: Question) => [QuestionType.Text, QuestionType.Drawn].includes(questionType);

export function save(quiz: Quiz, personId: number, answers: Answer[]) {
  drop(quiz, personId);
  quiz.begun.push({ personId, answers });
}

export function submit(quiz: Quiz, personId: number, answers: Answer[], submitTime = now()) {
  drop(quiz, personId);
  let lastId = quiz.attempts.at(-1)?.answers.at(-1)?.id ?? 0;
  quiz.attempts.push({
    id: nextId(quiz.attempts),
    personId,
    number: attemptsOf(quiz, personId).length + 1,
    submitTime,
    answers: quiz.questions
      .flatMap(question => mark(quiz, question, answers))
      .map(answer => ({ id: ++lastId, ...answer })),
  });
}

function drop(quiz: Quiz, personId: number) {
  quiz.begun = quiz.begun.filter(begun => begun.personId !== personId);
}

function mark(quiz: Quiz, question: Question, all: Answer[]): Omit<MarkedAnswer, 'id'>[] {
  const answers = all.filter(({ quizQuestionId }) => quizQuestionId === question.id);
  if (!answers.length) {
    return [{ quizQuestionId: question.id, quizAnswerId: null, content: null, result: Unanswered }];
  }
  const result = !isGraded(quiz) || isFree(question) ? NotReviewed : isRight(question, answers) ? Correct : Incorrect;
  return answers.map(answer => ({ ...answer, result }));
}

/** Exactly the right options are chosen. */
const isRight = ({ answers: options }: Question, answers: Answer[]) =>
  options.every(({ id, isTrue }) => isTrue === answers.some(({ quizAnswerId }) => quizAnswerId === id));

export const attemptsOf = ({ attempts }: Quiz, personId: number) =>
  attempts.filter(attempt => attempt.personId === personId);

export const hasTryLeft = (quiz: Quiz, personId: number) => attemptsOf(quiz, personId).length < quiz.maxAttempts;

export const waitingIn = (quiz: Quiz, attempts = quiz.attempts) =>
  isGraded(quiz) ? attempts.flatMap(({ answers }) => answers).filter(({ result }) => result === NotReviewed) : [];

/** Without a score as long as something waits for a mark. */
export function scoreOf(quiz: Quiz, attempt: Attempt) {
  const right = attempt.answers.filter(({ result }) => result === Correct);
  const correctAnswers = new Set(right.map(({ quizQuestionId }) => quizQuestionId)).size;
  const needReview = waitingIn(quiz, [attempt]).length > 0;
  const score =
    isGraded(quiz) && !needReview ? Math.round((100 * correctAnswers) / (quiz.questions.length || 1)) : null;
  return { needReview, correctAnswers, score };
}

/** How far somebody is with a quiz. Of several attempts the last one counts. */
export function progressOf(quiz: Quiz, personId: number) {
  const attempts = attemptsOf(quiz, personId);
  const last = attempts.at(-1);
  const begun = quiz.begun.find(begun => begun.personId === personId);
  const { Completed, InProgress, NotStarted } = PersonQuizStatus;
  return {
    begun,
    last,
    attempts: attempts.length,
    status: begun ? InProgress : last ? Completed : NotStarted,
    score: last ? scoreOf(quiz, last).score : null,
  };
}
