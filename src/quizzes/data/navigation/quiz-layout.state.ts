import { Injectable } from '@angular/core';
import { Action, State, type StateContext, createPropertySelectors } from '@ngxs/store';
import { QuizLayoutSwitchMode, SetQuizLayoutVariable } from './quiz-layout.actions';
import { QUIZ_LAYOUT_STATE, type QuizLayoutStateModel } from '../quizzes.token';
import { ViewMode } from '~/core/enums/layout';

type Context = StateContext<QuizLayoutStateModel>;

const fields = createPropertySelectors<QuizLayoutStateModel>(QUIZ_LAYOUT_STATE);

@State<QuizLayoutStateModel>({ name: QUIZ_LAYOUT_STATE, defaults: { quizType: null, mode: ViewMode.Grid } })
@Injectable()
export class QuizLayoutState {
  static readonly quizType = fields.quizType;
  static readonly mode = fields.mode;

  @Action(SetQuizLayoutVariable)
  setTypeOfNewQuiz({ patchState }: Context, { payload }: SetQuizLayoutVariable) {
    patchState({ quizType: payload });
  }

  @Action(QuizLayoutSwitchMode)
  switchViewMode({ getState, patchState }: Context) {
    patchState({ mode: getState().mode === ViewMode.Grid ? ViewMode.List : ViewMode.Grid });
  }
}
