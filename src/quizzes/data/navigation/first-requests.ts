import { QuizRoute } from '../quizzes.enums';
import { FeatureKind } from '~/core/enums/features';
import { featureAccess } from '~/core/session/first-requests';

/** As somebody who answers it sees it. */
export function quizDetailsPath(id: number) {
  return `Quiz/${id}`;
}

/** As its editor sees it. */
export function quizPath(id: number) {
  return `QuizAdmin/${id}`;
}

export function questionsPath(quizId: number) {
  return `QuizQuestionList/${quizId}`;
}

const ofQuiz: Record<string, (id: number) => string[]> = {
  [QuizRoute.Admin]: id => [quizPath(id)],
  [QuizRoute.QuizAdminResult]: id => [quizPath(id)],
  [QuizRoute.Passing]: id => [quizDetailsPath(id), questionsPath(id)],
};

/** What the page at an address below the quizzes' own asks for first. */
export function quizRequests(section = '', id = '') {
  const quiz = Number(section) ? [quizDetailsPath(Number(section))] : Number(id) ? ofQuiz[section]?.(Number(id)) : [];
  return [featureAccess(FeatureKind.Quiz), ...(quiz ?? [])];
}
