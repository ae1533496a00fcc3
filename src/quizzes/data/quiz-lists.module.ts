import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { QuizLayoutState } from './quiz-layout.state';
import { QuizNavigateState } from './quiz-navigate.state';
import { QuizzesState } from './quizzes.state';

/** The lists of quizzes, for whoever shows or offers them. */
@NgModule({ providers: [provideStates([QuizLayoutState, QuizNavigateState, QuizzesState])] })
export class QuizListsModule {}
