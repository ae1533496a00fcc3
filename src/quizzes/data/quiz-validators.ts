import type { AbstractControl } from '@angular/forms';
import { isChoice } from './is-choice';
import type { QuestionGroup } from './quiz-forms';

export class QuizValidators {
  /** For a quiz's question: somebody must be able to answer it right. */
  static requiredCorrectAnswers(control?: AbstractControl | null) {
    if (!control) return null;
    const { questionType, answers } = (control as QuestionGroup).controls;
    if (!isChoice(questionType.value) || !answers.length) return null;
    return answers.controls.some(answer => answer.controls.isTrue.value) ? null : { requiredCorrectAnswers: true };
  }
}
