import { Directive, input, output } from '@angular/core';
import type { FormArray } from '@angular/forms';
import type { AnswerGroup } from '../data/quiz-forms';
import type { QuizResponseType, QuizType } from '../data/quizzes.enums';

/** The options of a question, as its author edits them. */
@Directive()
export abstract class BaseAnswersEdit {
  readonly answersArray = input.required<FormArray<AnswerGroup>>();
  /** Without a right option a quiz's question can't be saved. */
  readonly hasCorrectAnswers = input(true);
  readonly responseType = input<QuizResponseType | null>();
  readonly quizType = input<QuizType | null>();

  readonly addAnswer = output<void>();
  /** The option's place. */
  readonly deleteAnswer = output<number>();
  readonly updateAnswer = output<AnswerGroup>();
  readonly duplicateAnswer = output<AnswerGroup>();
  readonly orderChanged = output<AnswerGroup[]>();
}
