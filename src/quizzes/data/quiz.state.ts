import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext, createPropertySelectors, createSelector } from '@ngxs/store';
import { tap } from 'rxjs';
import { QuizApiService } from './quiz-api.service';
import { GetQuiz } from './quiz.actions';
import { QUIZ_STATE, type QuizStateModel } from './quizzes.token';

type Context = StateContext<QuizStateModel>;

const fields = createPropertySelectors<QuizStateModel>(QUIZ_STATE);

/** The quiz that is being written, or whose results are looked at. */
@State<QuizStateModel>({ name: QUIZ_STATE, defaults: { isSaving: false, quiz: null, quizStatus: null } })
@Injectable()
export class QuizState {
  static readonly quiz = fields.quiz;
  static readonly isSaving = fields.isSaving;
  static readonly quizStatus = fields.quizStatus;
  static readonly isQuizExpired = createSelector([fields.quiz], quiz => !!quiz?.isExpired);

  private readonly api = inject(QuizApiService);

  @Action(GetQuiz, { cancelUncompleted: true })
  getQuiz({ patchState }: Context, { id }: GetQuiz) {
    return this.api.get(id).pipe(tap(quiz => patchState({ quiz })));
  }
}
