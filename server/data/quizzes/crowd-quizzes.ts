import { northHarbour, range } from '../teams';
import type { World } from '../world';
import * as written from './first-questions';
import { addPlanned } from './planned-quizzes';
import { pick, write } from './written-questions';

const jonas = 102;

const topics = Object.entries({
  Offside: written.offside,
  Nutrition: written.nutrition,
  'First aid': written.firstAid,
  'Fair play': written.fairPlay,
  Goalkeeping: written.goalkeeping,
});

const manyQuestions = (count: number) =>
  range(1, count).map(number => pick(`Question ${number}: which colour does the bib have?`, '+Green', 'Red', 'Blue'));

/** A draft of 200 questions, one of 20 that everybody has answered, and old ones. */
export function addCrowdQuizzes(world: World, count: number) {
  if (!count) return;
  const assigned = { personIds: [], groupIds: [northHarbour * 1000 + 3] };
  addPlanned(world, { id: 1001, name: 'Bibs, all of them', questions: manyQuestions(200) });
  addPlanned(world, {
    id: 1002,
    name: 'Bibs',
    questions: [write('Which colour is missing?'), ...manyQuestions(19)],
    days: [20, 2],
    assigned,
    answered: 1,
    waiting: [jonas],
  });
  for (const number of range(3, count)) {
    const [topic, questions] = topics[number % topics.length];
    addPlanned(world, {
      id: 1000 + number,
      name: `${topic} ${number}`,
      questions: questions(),
      days: [number * 3 + 7, number * 3],
    });
  }
}
