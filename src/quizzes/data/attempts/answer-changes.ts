import type { PersonAnswer } from './person-answer';

type Answers = readonly PersonAnswer[];

// `known` are the versions of an attempt that the server may hold as far as this device knows: the one that was loaded,
// and those that were sent without a reply.

/** The questions that were answered here. One whose answer was taken back counts too. */
export function answeredHere(known: readonly Answers[], given: Answers) {
  return new Set(known.flatMap(version => differingQuestions(version, given)));
}

/** The questions that another device has answered since. */
export function answeredElsewhere(known: readonly Answers[], stored: Answers) {
  const [first, ...others] = known.map(version => differingQuestions(version, stored));
  return new Set(first.filter(id => others.every(ids => ids.includes(id))));
}

/** The stored answers, with those given here to some of the questions in their place. */
export function withAnswersTo(questionIds: ReadonlySet<number>, given: Answers, stored: Answers) {
  const isOfThem = ({ quizQuestionId }: PersonAnswer) => questionIds.has(quizQuestionId);
  return [...stored.filter(answer => !isOfThem(answer)), ...given.filter(isOfThem)];
}

/** In whatever order the answers stand. */
function differingQuestions(one: Answers, other: Answers) {
  return [...missingIn(one, other), ...missingIn(other, one)].map(({ quizQuestionId }) => quizQuestionId);
}

function missingIn(answers: Answers, others: Answers) {
  const keys = new Set(answers.map(keyOf));
  return others.filter(answer => !keys.has(keyOf(answer)));
}

function keyOf({ quizQuestionId, quizAnswerId, content }: PersonAnswer) {
  return JSON.stringify([quizQuestionId, quizAnswerId, content || null]);
}
