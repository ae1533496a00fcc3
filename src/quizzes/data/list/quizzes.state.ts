import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { type Observable, finalize, tap } from 'rxjs';
import { QuizListApiService } from './quiz-list-api.service';
import type { QuizListItem } from './quiz-list-item';
import * as QuizzesActions from './quizzes.actions';
import { SetCurrentBoardRoute } from '../navigation/quiz-navigate.actions';
import { DeleteQuizzesBroadcastModel } from '../quiz/quiz.actions';
import { type QuizBoardRoute, QuizRoute } from '../quizzes.enums';
import { QUIZZES_STATE, QUIZ_NAVIGATE_STATE, type QuizzesStateModel } from '../quizzes.token';
import { askForLatest } from '~/core/api/ask-for-latest';
import { whileSame } from '~/core/api/while-same';
import { NotificationType } from '~/core/enums/notifications';
import { CurrentUserState } from '~/core/session/current-user.state';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { NotificationsGetNotificationsByRouteParams } from '~/notifications/notifications.actions';

type Context = StateContext<QuizzesStateModel>;

const defaults: QuizzesStateModel = {
  all: [],
  listedRoute: null,
  administrativeCount: null,
  completeCount: null,
  isLoading: false,
  hasFailed: false,
  shownFor: null,
  query: '',
};
const fields = createPropertySelectors<QuizzesStateModel>(QUIZZES_STATE);

const loadActions = {
  [QuizRoute.Administrative]: QuizzesActions.GetAllQuizList,
  [QuizRoute.Board]: QuizzesActions.GetTopicalQuizList,
  [QuizRoute.Complete]: QuizzesActions.GetCompleteQuizList,
};

/** The quizzes of the board that was loaded last. */
@State<QuizzesStateModel>({ name: QUIZZES_STATE, defaults })
@Injectable()
export class QuizzesState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam(defaults, () => (this.loads += 1));

  static readonly all = fields.all;
  static readonly administrativeCount = fields.administrativeCount;
  static readonly completeCount = fields.completeCount;
  static readonly isLoading = fields.isLoading;
  static readonly hasFailed = fields.hasFailed;
  static readonly shownFor = fields.shownFor;
  static readonly search = fields.query;

  private readonly api = inject(QuizListApiService);
  private readonly store = inject(Store);
  private readonly teamId = () => this.store.selectSnapshot(CurrentUserState.currentTeamId);
  /** How often a list was asked for, or given up with its team. */
  private loads = 0;

  @Action(QuizzesActions.GetTopicalQuizList)
  loadBoard(context: Context) {
    return this.load(context, QuizRoute.Board, search => this.api.get(search));
  }

  @Action(QuizzesActions.GetAllQuizList)
  loadAll(context: Context) {
    return this.load(context, QuizRoute.Administrative, search => this.api.getAll(search));
  }

  @Action(QuizzesActions.GetCompleteQuizList)
  loadCompleted(context: Context) {
    return this.load(context, QuizRoute.Complete, search => this.api.getCompleted(search));
  }

  @Action(QuizzesActions.GetAllQuizzesCount, { cancelUncompleted: true })
  countAll({ patchState }: Context) {
    return this.api.getAllCount().pipe(
      whileSame(this.teamId),
      tap(({ count }) => patchState({ administrativeCount: count })),
    );
  }

  @Action(QuizzesActions.GetCompleteQuizzesCount, { cancelUncompleted: true })
  countCompleted({ patchState }: Context) {
    return this.api.getCompletedCount({ query: '' }).pipe(
      whileSame(this.teamId),
      tap(({ count }) => patchState({ completeCount: count })),
    );
  }

  @Action(QuizzesActions.SearchQuizzes)
  search({ patchState }: Context, { payload }: QuizzesActions.SearchQuizzes) {
    patchState({ query: payload || '' });
  }

  @Action(QuizzesActions.EndQuizSearch)
  endSearch({ getState, patchState }: Context) {
    if (getState().shownFor) patchState({ all: [], shownFor: null });
    patchState({ query: '' });
  }

  @Action(QuizzesActions.ReloadQuizzes)
  reload({ dispatch }: Context) {
    return dispatch(new loadActions[this.store.selectSnapshot(QUIZ_NAVIGATE_STATE).boardRoute]());
  }

  @Action(DeleteQuizzesBroadcastModel)
  remove({ getState, patchState }: Context, { ids }: DeleteQuizzesBroadcastModel) {
    const { all, administrativeCount } = getState();
    patchState({
      all: all.filter(({ id }) => !ids.includes(id)),
      administrativeCount: administrativeCount && Math.max(0, administrativeCount - ids.length),
    });
  }

  /** The list of another board goes at once, that of the same one when the next has come. */
  private load(
    { getState, patchState, dispatch }: Context,
    route: QuizBoardRoute,
    ask: (search: { query: string }) => Observable<QuizListItem[]>,
  ) {
    const load = ++this.loads;
    const { listedRoute, query } = getState();
    if (listedRoute !== route) patchState({ all: [], listedRoute: route, shownFor: null });
    patchState({ isLoading: true, hasFailed: false });
    return askForLatest(
      () => getState().all,
      () => ask({ query }).pipe(whileSame(() => this.loads)),
    ).pipe(
      tap({
        next: quizzes => {
          patchState({ all: quizzes ?? [], shownFor: query });
          const ids = getState().all.map(({ id }) => id);
          dispatch([
            new SetCurrentBoardRoute(route),
            new NotificationsGetNotificationsByRouteParams(NotificationType.Quiz, ids),
          ]);
        },
        error: () => load === this.loads && patchState({ hasFailed: getState().shownFor !== query }),
      }),
      finalize(() => load === this.loads && patchState({ isLoading: false })),
    );
  }
}
