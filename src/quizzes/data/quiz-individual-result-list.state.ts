import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { tap } from 'rxjs';
import { GetQuizDetails } from './quiz-details.actions';
import { QuizIndividualResultListApiService } from './quiz-individual-result-list-api.service';
import { ClearPersonQuizIndividualResultsList, GetQuizIndividualResultList } from './quiz-individual-results.actions';
import { QuizPermissionSelectors } from './quiz-permission.selectors';
import { CreateQuizModel, DuplicateQuizModel, GetQuiz } from './quiz.actions';
import { QUIZ_RESULT_LIST_STATE, type QuizIndividualResultListStateModel } from './quizzes.token';
import { teamLeft } from '~/core/session/team-left';

type Context = StateContext<QuizIndividualResultListStateModel>;

const defaults: QuizIndividualResultListStateModel = { quizId: null, status: 'loading', quizIndividualResultList: [] };
const fields = createPropertySelectors<QuizIndividualResultListStateModel>(QUIZ_RESULT_LIST_STATE);

/** How everybody whom the open quiz is for has done. */
@State<QuizIndividualResultListStateModel>({ name: QUIZ_RESULT_LIST_STATE, defaults })
@Injectable()
export class QuizIndividualResultListState implements NgxsOnInit {
  static readonly status = fields.status;
  static readonly quizIndividualResultList = fields.quizIndividualResultList;

  private readonly api = inject(QuizIndividualResultListApiService);
  private readonly store = inject(Store);

  ngxsOnInit({ setState }: Context) {
    teamLeft(this.store).subscribe(() => setState(defaults));
  }

  @Action(GetQuizIndividualResultList, { cancelUncompleted: true })
  load({ getState, patchState, setState }: Context, { id }: GetQuizIndividualResultList) {
    if (!this.store.selectSnapshot(QuizPermissionSelectors.canViewProgress)) return;
    if (getState().quizId !== id) setState({ ...defaults, quizId: id });
    patchState({ status: 'loading' });
    const isWanted = () => getState().quizId === id;
    return this.api.get(id).pipe(
      tap({
        next: list => isWanted() && patchState({ status: 'loaded', quizIndividualResultList: list ?? [] }),
        error: () => isWanted() && patchState({ status: 'failed' }),
      }),
    );
  }

  @Action([ClearPersonQuizIndividualResultsList, CreateQuizModel, DuplicateQuizModel, GetQuiz, GetQuizDetails])
  clear({ setState }: Context) {
    setState(defaults);
  }
}
