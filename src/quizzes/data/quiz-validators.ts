import type { AbstractControl } from '@angular/forms';
import type { QuestionGroup } from './quiz-forms';
import { QuestionType } from './quizzes.enums';

const chosenFrom = [QuestionType.List, QuestionType.Photo, QuestionType.Video];

export class QuizValidators {
  /** For a quiz's question: somebody must be able to answer it right. */
  static requiredCorrectAnswers(control?: AbstractControl | null) {
    if (!control) return null;
    const { questionType, answers } = (control as QuestionGroup).controls;
    if (!chosenFrom.includes(questionType.value!) || !answers.length) return null;
    return answers.controls.some(answer => answer.controls.isTrue.value) ? null : { requiredCorrectAnswers: true };
  }
}
