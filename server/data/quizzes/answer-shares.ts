import type { Quiz } from './quizzes';

/**
 * Returns two functions: one for the percentage of participants who chose an option, and one for the percentage who
 * skipped a question.
 */
export function createAnswerPercentageGetters({ attempts }: Quiz) {
  const lastAttempts = new Map(attempts.map(attempt => [attempt.personId, attempt]));
  const answers = [...lastAttempts.values()].flatMap(attempt => attempt.answers);
  const skipped = answers.filter(({ quizAnswerId }) => quizAnswerId === null);
  const createPercentageLookup = (ids: (number | null)[]) => {
    const counts = new Map<number | null, number>();
    for (const id of ids) counts.set(id, (counts.get(id) ?? 0) + 1);
    return ({ id }: { id: number }) => Math.round((100 * (counts.get(id) ?? 0)) / (lastAttempts.size || 1));
  };
  return {
    getOptionPercentage: createPercentageLookup(answers.map(({ quizAnswerId }) => quizAnswerId)),
    getSkippedPercentage: createPercentageLookup(skipped.map(({ quizQuestionId }) => quizQuestionId)),
  };
}
