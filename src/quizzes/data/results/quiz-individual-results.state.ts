import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Action, type NgxsOnInit, State, type StateContext, createPropertySelectors } from '@ngxs/store';
import { type Observable, map, of, switchMap, tap } from 'rxjs';
import type { QuizIndividualResult } from './quiz-individual-result';
import { QuizIndividualResultApiService } from './quiz-individual-result-api.service';
import * as ResultsActions from './quiz-individual-results.actions';
import { QuizReviewApiService } from './quiz-review-api.service';
import type { PersonAnswer } from '../attempts/person-answer';
import { storePart } from '../quiz/quiz-part';
import { AnswerResult } from '../quizzes.enums';
import { QUIZ_RESULTS_STATE, type QuizIndividualResultsStateModel } from '../quizzes.token';
import { Failures } from '~/core/api/failures';
import { PendingSaves } from '~/core/api/pending-saves';
import { whileSame } from '~/core/api/while-same';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { whenEnded } from '~/core/store/when-ended';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';

type Context = StateContext<QuizIndividualResultsStateModel>;

const nothing = { quizId: null, status: 'loading', quizIndividualResults: [] } as const;
const defaults: QuizIndividualResultsStateModel = {
  ...nothing,
  attemptNumber: 1,
  selectedPersonId: 0,
  quizIndividualResults: [],
};
const fields = createPropertySelectors<QuizIndividualResultsStateModel>(QUIZ_RESULTS_STATE);

/** Submitted attempts at the open quiz: the person's own, or everybody's. */
@State<QuizIndividualResultsStateModel>({ name: QUIZ_RESULTS_STATE, defaults })
@Injectable()
export class QuizIndividualResultsState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam(defaults);

  static readonly attemptNumber = fields.attemptNumber;
  static readonly selectedPersonId = fields.selectedPersonId;
  static readonly quizIndividualResults = fields.quizIndividualResults;

  private readonly api = inject(QuizIndividualResultApiService);
  private readonly reviews = inject(QuizReviewApiService);
  private readonly failures = inject(Failures);
  private readonly saves = inject(PendingSaves);
  private readonly translate = inject(TranslateService);
  /** Marks that are on their way, and all that ever were. */
  private running = 0;
  private begun = 0;

  @Action(ResultsActions.SetAttemptNumber)
  setAttempt({ patchState }: Context, { payload }: ResultsActions.SetAttemptNumber) {
    patchState({ attemptNumber: payload });
  }

  /** Their attempt opens that waits for a mark, else the latest. */
  @Action(ResultsActions.SetSelectedPersonId)
  selectPerson({ getState, patchState }: Context, { payload }: ResultsActions.SetSelectedPersonId) {
    const attempts = getState().quizIndividualResults.filter(({ personId }) => personId === payload);
    const attempt = attempts.find(({ needReview }) => needReview) ?? attempts.at(-1);
    patchState({ selectedPersonId: payload, attemptNumber: attempt?.attemptNumber ?? 1 });
  }

  @Action(ResultsActions.GetQuizIndividualResult)
  loadOwn(context: Context, { id }: ResultsActions.GetQuizIndividualResult) {
    return this.load(context, id, this.api.getPersonalResults(id));
  }

  @Action(ResultsActions.GetPersonQuizIndividualResult)
  loadAll(context: Context, { id }: ResultsActions.GetPersonQuizIndividualResult) {
    return this.load(context, id, this.api.get(id));
  }

  @Action(ResultsActions.ClearPersonQuizIndividualResult)
  clear({ patchState }: Context) {
    patchState({ ...nothing, quizIndividualResults: [] });
  }

  @Action(ResultsActions.ApproveAnswer)
  approve(context: Context, { payload }: ResultsActions.ApproveAnswer) {
    return this.review(context, payload, AnswerResult.Correct);
  }

  @Action(ResultsActions.DeclineAnswer)
  decline(context: Context, { payload }: ResultsActions.DeclineAnswer) {
    return this.review(context, payload, AnswerResult.Incorrect);
  }

  /**
   * The mark stands at once, and is taken back when the server refuses it, or has one already. Scores come anew after the
   * last one.
   */
  @Action(ResultsActions.GraduateAnswer)
  graduate(context: Context, { payload: answer }: ResultsActions.GraduateAnswer) {
    const { quizId } = answer;
    const reload = [
      new ResultsActions.GetQuizIndividualResultList(quizId),
      new ResultsActions.GetPersonQuizIndividualResult(quizId),
    ];
    this.begun += 1;
    this.running += 1;
    mark(context, answer, answer.result);
    const marking = this.api.get(quizId).pipe(
      map(attempts => markIn(attempts, answer)),
      switchMap(given => (given ? this.showGiven(context, answer, given) : this.reviews.save(answer))),
    );
    return this.saves.count(marking).pipe(
      tap({ error: () => mark(context, answer, AnswerResult.NotReviewed) }),
      this.failures.say('QUIZ.RESULTS.MARK_FAILED'),
      whenEnded(() => {
        this.running -= 1;
        if (!this.running && context.getState().quizId === quizId) context.dispatch(reload);
      }),
    );
  }

  private showGiven(context: Context, answer: PersonAnswer, given: AnswerResult) {
    mark(context, answer, given);
    const toast = new ShowErrorToastr(this.translate.instant('QUIZ.RESULTS.MARKED_ALREADY'));
    return given === answer.result ? of(null) : context.dispatch(toast);
  }

  private review({ getState, dispatch }: Context, questionId: number, result: AnswerResult) {
    const { quizIndividualResults, selectedPersonId, attemptNumber } = getState();
    const attempts = quizIndividualResults.filter(({ personId }) => personId === selectedPersonId);
    const answer = attempts[attemptNumber - 1]?.personAnswers.find(each => each.quizQuestionId === questionId);
    return answer && dispatch(new ResultsActions.GraduateAnswer({ ...answer, result }));
  }

  /** What was answered before the last mark would take it away again. */
  private load(context: Context, quizId: number, results: Observable<QuizIndividualResult[]>) {
    const isOther = context.getState().quizId !== quizId;
    context.patchState({ quizId, status: 'loading', ...(isOther ? { quizIndividualResults: [] } : {}) });
    return results.pipe(
      whileSame(() => this.begun),
      storePart(context, quizId, attempts => ({ quizIndividualResults: attempts ?? [] })),
    );
  }
}

const isSame = (one: PersonAnswer, other: PersonAnswer) =>
  one.id === other.id && one.quizQuestionId === other.quizQuestionId;

/** Somebody else may have marked the answer since. */
function markIn(attempts: readonly QuizIndividualResult[] | null, answer: PersonAnswer) {
  const stored = attempts?.flatMap(({ personAnswers }) => personAnswers ?? []).find(other => isSame(other, answer));
  return stored?.result;
}

function mark({ getState, patchState }: Context, answer: PersonAnswer, result?: AnswerResult) {
  const isIt = (other: PersonAnswer) => isSame(other, answer);
  const quizIndividualResults = getState().quizIndividualResults.map(attempt =>
    attempt.personAnswers?.some(isIt)
      ? { ...attempt, personAnswers: attempt.personAnswers.map(other => (isIt(other) ? { ...other, result } : other)) }
      : attempt,
  );
  patchState({ quizIndividualResults });
}
