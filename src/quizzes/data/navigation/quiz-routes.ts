import type { QuizListItem } from '../list/quiz-list-item';
import { type QuizBoardRoute, QuizRoute, QuizStatus } from '../quizzes.enums';
import { FeatureRoute } from '~/core/enums/routes';

/** The addresses of the quizzes' pages, segment by segment. */
export class QuizRoutes {
  static board(route: QuizBoardRoute = QuizRoute.Board) {
    return to(route);
  }

  static newQuiz() {
    return to(QuizRoute.QuizNew);
  }

  static passQuiz(id: number) {
    return to(QuizRoute.Passing, id);
  }

  static viewPersonalQuiz(id: number) {
    return to(id);
  }

  static editQuiz(id: number) {
    return to(QuizRoute.Admin, id);
  }

  /** Leads on to the page that fits the quiz and the person. */
  static openQuiz(id: number) {
    return to(QuizRoute.QuizNavigate, id);
  }

  /** Everybody's results. */
  static viewQuiz(id: number) {
    return to(QuizRoute.QuizAdminResult, id);
  }

  /** Where a quiz of the person's own board opens. */
  static getBoardRoute({ id, status, needGrading }: QuizListItem, canViewProgress: boolean) {
    if (status === QuizStatus.Draft) return this.editQuiz(id);
    if (!needGrading) return this.passQuiz(id);
    return canViewProgress ? this.viewQuiz(id) : this.editQuiz(id);
  }

  static getAdministrativeRoute({ id, status }: QuizListItem, canViewProgress: boolean) {
    return status === QuizStatus.Completed && canViewProgress ? this.viewQuiz(id) : this.editQuiz(id);
  }
}

function to(...segments: (string | number)[]) {
  return [FeatureRoute.Root, FeatureRoute.Quiz, ...segments.map(String)];
}
