import { Injectable } from '@angular/core';
import { State, createPropertySelectors } from '@ngxs/store';
import { QUIZ_RESULTS_STATE, type QuizIndividualResultsStateModel } from './quizzes.token';

const fields = createPropertySelectors<QuizIndividualResultsStateModel>(QUIZ_RESULTS_STATE);

/** Submitted attempts at the open quiz: the person's own, or everybody's. */
@State<QuizIndividualResultsStateModel>({
  name: QUIZ_RESULTS_STATE,
  defaults: { attemptNumber: 1, selectedPersonId: 0, quizIndividualResults: [] },
})
@Injectable()
export class QuizIndividualResultsState {
  static readonly attemptNumber = fields.attemptNumber;
  static readonly selectedPersonId = fields.selectedPersonId;
  static readonly quizIndividualResults = fields.quizIndividualResults;
}
