import type { Quiz } from './quizzes';

/** Which percentage of those who submitted chose an option, or passed a question over. */
export function sharesOf({ attempts }: Quiz) {
  const last = new Map(attempts.map(attempt => [attempt.personId, attempt]));
  const answers = [...last.values()].flatMap(attempt => attempt.answers);
  const skipped = answers.filter(({ quizAnswerId }) => quizAnswerId === null);
  const share = (ids: (number | null)[]) => {
    const counts = new Map<number | null, number>();
    for (const id of ids) counts.set(id, (counts.get(id) ?? 0) + 1);
    return ({ id }: { id: number }) => Math.round((100 * (counts.get(id) ?? 0)) / (last.size || 1));
  };
  return {
    shareOf: share(answers.map(({ quizAnswerId }) => quizAnswerId)),
    unanswered: share(skipped.map(({ quizQuestionId }) => quizQuestionId)),
  };
}
