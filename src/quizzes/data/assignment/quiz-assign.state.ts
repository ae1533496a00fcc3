import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { EMPTY, catchError, switchMap, tap } from 'rxjs';
import { QuizAssignApiService } from './quiz-assign-api.service';
import * as QuizAssignActions from './quiz-assign.actions';
import { storePart } from '../quiz/quiz-part';
import { QuizPermissionSelectors } from '../quiz/quiz-permission.selectors';
import { QUIZ_ASSIGN_STATE, type QuizAssignStateModel } from '../quizzes.token';
import { Failures } from '~/core/api/failures';
import { RecordRequests } from '~/core/api/record-requests';
import { Assign } from '~/core/models/assign';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { withAssignmentChanges } from '~/shared/assign/assignment-changes';

type Context = StateContext<QuizAssignStateModel>;

const defaults: QuizAssignStateModel = { quizId: null, status: 'loading', quizAssign: null };
const fields = createPropertySelectors<QuizAssignStateModel>(QUIZ_ASSIGN_STATE);

/** Whom the open quiz is for. */
@State<QuizAssignStateModel>({ name: QUIZ_ASSIGN_STATE, defaults })
@Injectable()
export class QuizAssignState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam(defaults);

  static readonly quizAssign = fields.quizAssign;

  private readonly api = inject(QuizAssignApiService);
  private readonly failures = inject(Failures);
  private readonly store = inject(Store);
  private readonly requests = new RecordRequests();

  @Action(QuizAssignActions.GetQuizAssign, { cancelUncompleted: true })
  load(context: Context, { id }: QuizAssignActions.GetQuizAssign) {
    if (!this.store.selectSnapshot(QuizPermissionSelectors.canViewAssign)) return;
    if (context.getState().quizId !== id) context.setState({ ...defaults, quizId: id });
    return this.requests
      .load(id, () => this.api.get(id))
      .pipe(storePart(context, id, assign => ({ quizAssign: assign ?? new Assign({ id }) })));
  }

  @Action(QuizAssignActions.UpdateQuizAssign)
  update({ getState, patchState }: Context, { groupIds, personIds }: QuizAssignActions.UpdateQuizAssign) {
    const { quizAssign, quizId } = getState();
    const chosen = { groupIds, personIds };
    const save = () =>
      this.api
        .get(quizId!)
        .pipe(
          switchMap(stored => this.api.update(withAssignmentChanges(stored ?? { id: quizId! }, quizAssign, chosen))),
        );
    return this.requests.save(quizId!, save).pipe(
      this.failures.say('QUIZ.ASSIGN_FAILED'),
      // By now a sheet may show a later list: that is what its changes are told from.
      tap(stored => getState().quizAssign === quizAssign && patchState({ quizAssign: stored })),
    );
  }

  /** The quiz exists, whether or not its people could be told. */
  @Action(QuizAssignActions.UpdateQuizAssignAfterNewQuizCreated)
  finishNew(_: Context, { payload: id, quizAssign }: QuizAssignActions.UpdateQuizAssignAfterNewQuizCreated) {
    if (!quizAssign) return;
    return this.api.update(new Assign({ ...quizAssign, id })).pipe(
      this.failures.say('QUIZ.ASSIGN_FAILED'),
      catchError(() => EMPTY),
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
