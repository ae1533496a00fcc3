import { Injectable } from '@angular/core';
import { State, createPropertySelectors } from '@ngxs/store';
import { QUIZ_PERSON_ANSWERS_STATE, type QuizPersonAnswersStateModel } from './quizzes.token';

const fields = createPropertySelectors<QuizPersonAnswersStateModel>(QUIZ_PERSON_ANSWERS_STATE);

/** What the person has saved of the attempt they are in. */
@State<QuizPersonAnswersStateModel>({ name: QUIZ_PERSON_ANSWERS_STATE, defaults: { quizPersonAnswers: null } })
@Injectable()
export class QuizPersonAnswersState {
  static readonly quizPersonAnswers = fields.quizPersonAnswers;
}
