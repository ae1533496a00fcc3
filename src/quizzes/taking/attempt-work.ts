import type { Drawing } from '../answers/drawing/drawn-lines';
import { answeredElsewhere, answeredHere, withAnswersTo } from '../data/attempts/answer-changes';
import type { PersonAnswer } from '../data/attempts/person-answer';
import type { QuizQuestion } from '../data/questions/quiz-question';

type Drawings = Readonly<Record<number, Drawing>>;

/** An attempt as it was when its page went without a question. */
export interface AttemptWork {
  /** Attempts used when it began: it fits no other one. */
  attempts: number;
  mayBeSubmitted: boolean;
  /** What the server may have held of it by then. A former version of the client didn't keep it. */
  known?: PersonAnswer[][];
  answers: PersonAnswer[];
  drawings: Drawings;
}

/** Goes on with it, but for what another device has answered since: that stays. */
export function resumeAttempt(work: AttemptWork, stored: readonly PersonAnswer[], questions: readonly QuizQuestion[]) {
  const { known = [stored], answers, drawings } = work;
  const drawnOn = questions.filter(question => question.answers.some(({ id }) => drawings[id]?.lines.length));
  const touched = new Set([...answeredHere(known, answers), ...drawnOn.map(({ id }) => id)]);
  const elsewhere = answeredElsewhere([...known, answers], stored);
  const own = new Set([...touched].filter(id => !elsewhere.has(id)));
  const ownDrawings = drawnOn
    .filter(({ id }) => own.has(id))
    .flatMap(question => question.answers.map(({ id }) => [id, drawings[id]]));
  return {
    answers: withAnswersTo(own, answers, stored),
    drawings: Object.fromEntries(ownDrawings) as Drawings,
    isChanged: own.size > 0,
    /** Some of it was answered elsewhere as well. */
    isOvertaken: own.size < touched.size,
  };
}
