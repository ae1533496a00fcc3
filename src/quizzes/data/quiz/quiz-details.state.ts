import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext, createPropertySelectors, createSelector } from '@ngxs/store';
import { tap } from 'rxjs';
import { QuizDetails } from './quiz';
import { QuizApiService } from './quiz-api.service';
import { GetQuizDetails } from './quiz-details.actions';
import { QUIZ_DETAILS_STATE, type QuizDetailsStateModel } from '../quizzes.token';
import { HubQuizExpired } from '~/hub/hub.actions';

type Context = StateContext<QuizDetailsStateModel>;

const fields = createPropertySelectors<QuizDetailsStateModel>(QUIZ_DETAILS_STATE);

/** The quiz that the user is answering, or of which they view their own results. */
@State<QuizDetailsStateModel>({ name: QUIZ_DETAILS_STATE, defaults: { quizDetails: null } })
@Injectable()
export class QuizDetailsState {
  static readonly quizDetails = fields.quizDetails;
  static readonly isQuizExpired = createSelector([fields.quizDetails], details => !!details?.isExpired);

  private readonly api = inject(QuizApiService);

  @Action(GetQuizDetails, { cancelUncompleted: true })
  getDetails({ patchState }: Context, { id }: GetQuizDetails) {
    return this.api.getDetails(id).pipe(tap(quizDetails => patchState({ quizDetails })));
  }

  @Action(HubQuizExpired)
  markQuizAsExpired({ getState, patchState }: Context, { payload }: HubQuizExpired) {
    const { quizDetails } = getState();
    if (payload && quizDetails?.id === payload) {
      patchState({ quizDetails: new QuizDetails({ ...quizDetails, isExpired: true }) });
    }
  }
}
