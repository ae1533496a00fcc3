import type { AbstractControl } from '@angular/forms';
import type { QuestionGroup } from './quiz-forms';
import { isChoice } from '../questions/is-choice';

export class QuizValidators {
  /** For a quiz's question: somebody must be able to answer it right. */
  static requiredCorrectAnswers(control?: AbstractControl | null) {
    if (!control) return null;
    const { questionType, answers } = (control as QuestionGroup).controls;
    if (!isChoice(questionType.value) || !answers.length) return null;
    return answers.controls.some(answer => answer.controls.isTrue.value) ? null : { requiredCorrectAnswers: true };
  }
}
