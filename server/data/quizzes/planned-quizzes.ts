import { northHarbour } from '../teams';
import { dayAt, daysAgo, now } from '../time';
import type { World } from '../world';
import { participantIdsOf } from './access';
import { save, submit } from './attempts';
import { chance } from './chance';
import { makeUpAnswers, markAnswers } from './made-up-answers';
import { storeQuestions, type Question } from './questions';
import { addQuiz, type Quiz } from './quizzes';

/** One of the first quizzes, with what people have made of it. */
export interface Plan extends Partial<Omit<Quiz, 'questions' | 'attempts' | 'begun'>> {
  id: number;
  name: string;
  questions: Question[];
  /** From which day to which, counted back from today. A draft has none. */
  days?: [first: number, last: number];
  /** How many of its people have answered, from 0 to 1. */
  answered?: number;
  /** For some of them: how well each of their attempts went, from 0 to 1. */
  attempts?: Record<number, number[]>;
  /** How many answers some have saved without submitting them. */
  begun?: Record<number, number>;
  /** Whose texts and drawings nobody has marked. */
  waiting?: number[];
}

export function addPlanned(world: World, plan: Plan) {
  const { questions, days, answered = 0, attempts = {}, begun = {}, waiting, ...details } = plan;
  const quiz = addQuiz(world, {
    programId: northHarbour,
    ownerId: 101,
    startDate: days ? dayAt(days[0], '08:00') : 0,
    endDate: days ? dayAt(days[1], '23:59') : 0,
    updateTime: daysAgo(days ? Math.max(0, days[0]) : 0),
    ...details,
  });
  storeQuestions(world, quiz, questions);

  const usual = (personId: number) => (chance(quiz.id, personId) < answered ? [0.5 + chance(personId) / 2] : []);
  for (const personId of participantIdsOf(world, quiz)) {
    const skills = attempts[personId] ?? usual(personId);
    skills.forEach((skill, place) => {
      const time = momentIn(quiz, (place + chance(personId, quiz.id)) / skills.length);
      submit(quiz, personId, makeUpAnswers(quiz, personId, skill), time);
    });
    if (begun[personId]) save(quiz, personId, makeUpAnswers(quiz, personId, 0.8).slice(0, begun[personId]));
  }
  markAnswers(quiz, waiting);
}

/** From 0, its start, to 1, its end or the present. */
const momentIn = ({ startDate, endDate }: Quiz, share: number) =>
  Math.round(startDate + share * (Math.min(endDate, now()) - startDate));
