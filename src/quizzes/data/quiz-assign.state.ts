import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { catchError, filter, of, switchMap, tap } from 'rxjs';
import { QuizAssignApiService } from './quiz-assign-api.service';
import * as QuizAssignActions from './quiz-assign.actions';
import { BackToPreviousBoardRoute } from './quiz-navigate.actions';
import { QuizPermissionSelectors } from './quiz-permission.selectors';
import { QUIZ_ASSIGN_STATE, QUIZ_STATE, type QuizAssignStateModel } from './quizzes.token';
import { Failures } from '~/core/api/failures';
import { Assign } from '~/core/models/assign';
import { teamLeft } from '~/core/session/team-left';

type Context = StateContext<QuizAssignStateModel>;

const defaults: QuizAssignStateModel = { quizId: null, status: 'loading', quizAssign: null };
const fields = createPropertySelectors<QuizAssignStateModel>(QUIZ_ASSIGN_STATE);

/** Whom the open quiz is for. */
@State<QuizAssignStateModel>({ name: QUIZ_ASSIGN_STATE, defaults })
@Injectable()
export class QuizAssignState implements NgxsOnInit {
  static readonly quizId = fields.quizId;
  static readonly status = fields.status;
  static readonly quizAssign = fields.quizAssign;

  private readonly api = inject(QuizAssignApiService);
  private readonly failures = inject(Failures);
  private readonly store = inject(Store);

  ngxsOnInit({ setState }: Context) {
    teamLeft(this.store).subscribe(() => setState(defaults));
  }

  @Action(QuizAssignActions.GetQuizAssign, { cancelUncompleted: true })
  load({ getState, patchState, setState }: Context, { id }: QuizAssignActions.GetQuizAssign) {
    if (!this.store.selectSnapshot(QuizPermissionSelectors.canViewAssign)) return;
    if (getState().quizId !== id) setState({ ...defaults, quizId: id });
    const isWanted = () => getState().quizId === id;
    return this.api.get(id).pipe(
      tap({
        next: assign => isWanted() && patchState({ status: 'loaded', quizAssign: assign ?? new Assign({ id }) }),
        error: () => isWanted() && patchState({ status: 'failed' }),
      }),
    );
  }

  @Action(QuizAssignActions.UpdateQuizAssign)
  update({ getState, patchState }: Context, { groupIds, personIds }: QuizAssignActions.UpdateQuizAssign) {
    const { quizAssign, quizId } = getState();
    return this.api.update(new Assign({ ...quizAssign, id: quizId!, groupIds, personIds })).pipe(
      this.failures.say('QUIZ.ASSIGN_FAILED'),
      tap(stored => quizId === getState().quizId && patchState({ quizAssign: stored })),
    );
  }

  /** The quiz exists, whether or not its people could be told. Whoever has left its page by then stays where they are. */
  @Action(QuizAssignActions.UpdateQuizAssignAfterNewQuizCreated)
  finishNew(
    { getState, patchState, dispatch }: Context,
    { payload: id }: QuizAssignActions.UpdateQuizAssignAfterNewQuizCreated,
  ) {
    const { quizAssign } = getState();
    const assign = new Assign({ ...quizAssign, id });
    const stored = quizAssign
      ? this.api.update(assign).pipe(
          this.failures.say('QUIZ.ASSIGN_FAILED'),
          catchError(() => of(assign)),
        )
      : of(assign);
    return stored.pipe(
      tap(quizAssign => patchState({ quizId: id, status: 'loaded', quizAssign })),
      filter(() => this.store.selectSnapshot(QUIZ_STATE).isSaving),
      switchMap(() => dispatch(new BackToPreviousBoardRoute())),
    );
  }

  @Action(QuizAssignActions.SetQuizAssign)
  set({ getState, patchState }: Context, { groupIds, personIds }: QuizAssignActions.SetQuizAssign) {
    patchState({ quizAssign: { ...getState().quizAssign, groupIds, personIds } });
  }

  @Action(QuizAssignActions.EraseQuizAssign)
  erase({ getState, setState }: Context, { id }: QuizAssignActions.EraseQuizAssign) {
    if (!id || id === getState().quizId) setState(defaults);
  }
}
