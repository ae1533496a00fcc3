import { Injectable } from '@angular/core';
import { State, createPropertySelectors } from '@ngxs/store';
import { QUIZ_QUESTIONS_STATE, type QuizQuestionsStateModel } from './quizzes.token';

const fields = createPropertySelectors<QuizQuestionsStateModel>(QUIZ_QUESTIONS_STATE);

/** The questions of the open quiz. */
@State<QuizQuestionsStateModel>({ name: QUIZ_QUESTIONS_STATE, defaults: { quizQuestions: [] } })
@Injectable()
export class QuizQuestionsState {
  static readonly quizQuestions = fields.quizQuestions;
}
