import { Injectable, inject } from '@angular/core';
import { Navigate } from '@ngxs/router-plugin';
import { Action, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { catchError, of, tap } from 'rxjs';
import { QuizNavigateApiService } from './quiz-navigate-api.service';
import * as QuizNavigateActions from './quiz-navigate.actions';
import { QuizRoutes } from './quiz-routes';
import type { QuizListItem } from '../list/quiz-list-item';
import { QuizPermissionSelectors } from '../quiz/quiz-permission.selectors';
import { QuizRoute, QuizStatus } from '../quizzes.enums';
import { QUIZ_NAVIGATE_STATE, type QuizNavigateStateModel } from '../quizzes.token';
import { Failures } from '~/core/api/failures';
import { DismissNotificationsByRouteParam } from '~/notifications/notifications.actions';

type Context = StateContext<QuizNavigateStateModel>;

const fields = createPropertySelectors<QuizNavigateStateModel>(QUIZ_NAVIGATE_STATE);

/** Which page a quiz opens on, and the board to which it leads back. */
@State<QuizNavigateStateModel>({
  name: QUIZ_NAVIGATE_STATE,
  defaults: { quizNavigate: null, boardRoute: QuizRoute.Board },
})
@Injectable()
export class QuizNavigateState {
  static readonly quizNavigate = fields.quizNavigate;
  static readonly boardRoute = fields.boardRoute;

  private readonly api = inject(QuizNavigateApiService);
  private readonly failures = inject(Failures);
  private readonly store = inject(Store);

  /** A quiz that the server refuses is none. */
  @Action(QuizNavigateActions.GetQuizNavigateModel, { cancelUncompleted: true })
  load({ patchState }: Context, { id }: QuizNavigateActions.GetQuizNavigateModel) {
    return this.api.navigate(id).pipe(
      catchError(failure => {
        this.failures.tell(failure, 'QUIZ.CAN_NOT_OPEN');
        return of(null);
      }),
      tap(quizNavigate => patchState({ quizNavigate })),
    );
  }

  @Action(QuizNavigateActions.ClearQuizNavigateModel)
  clear({ patchState }: Context) {
    patchState({ quizNavigate: null });
  }

  @Action(QuizNavigateActions.SetCurrentBoardRoute)
  setBoardRoute({ patchState }: Context, { payload }: QuizNavigateActions.SetCurrentBoardRoute) {
    patchState({ boardRoute: payload });
  }

  @Action(QuizNavigateActions.OpenQuizDependingOnAccessesAndItsStatus)
  open(context: Context, { payload: quiz }: QuizNavigateActions.OpenQuizDependingOnAccessesAndItsStatus) {
    const canView = this.store.selectSnapshot(QuizPermissionSelectors.canView);
    const isSeen = canView
      ? context.getState().boardRoute === QuizRoute.Board && !quiz.needGrading
      : quiz.status !== QuizStatus.Completed;
    const path = this.pathOnBoard(context, quiz, canView);
    return context.dispatch([new Navigate(path), ...(isSeen ? [new DismissNotificationsByRouteParam(quiz.id)] : [])]);
  }

  @Action(QuizNavigateActions.BackToPreviousBoardRoute)
  back({ getState, dispatch }: Context) {
    return dispatch(new Navigate(QuizRoutes.board(getState().boardRoute)));
  }

  private pathOnBoard({ getState }: Context, quiz: QuizListItem, canView: boolean) {
    const canViewProgress = this.store.selectSnapshot(QuizPermissionSelectors.canViewProgress);
    const { boardRoute } = getState();
    if (boardRoute === QuizRoute.Complete) return QuizRoutes.viewPersonalQuiz(quiz.id);
    if (!canView) return pathOfParticipant(quiz);
    return boardRoute === QuizRoute.Administrative
      ? QuizRoutes.getAdministrativeRoute(quiz, canViewProgress)
      : QuizRoutes.getBoardRoute(quiz, canViewProgress);
  }
}

function pathOfParticipant({ id, status }: QuizListItem) {
  return status === QuizStatus.Completed ? QuizRoutes.viewPersonalQuiz(id) : QuizRoutes.passQuiz(id);
}
