import { QuizHelper } from '../data/quiz/quiz.helper';
import type { QuizType } from '../data/quizzes.enums';

/**
 * Returns the translation keys of the dialogs and messages about an attempt, which differ between quizzes and surveys.
 */
export function getAttemptTranslationKeys(quizType: QuizType) {
  const isSurvey = QuizHelper.isSurvey(quizType);
  const submission = isSurvey
    ? { title: 'QUIZ.ACTIONS.SUBMIT_SURVEY', message: 'QUIZ.NOTICE.SUBMIT_SURVEY' }
    : { title: 'QUIZ.ACTIONS.SUBMIT_QUIZ', message: 'QUIZ.NOTICE.SUBMIT_QUIZ' };
  const unansweredQuestions = {
    title: 'QUIZ.ACTIONS.UNANSWERED_QUESTION',
    message: 'QUIZ.NOTICE.UNANSWERED_QUESTION',
  };
  return {
    saveQuestion: {
      title: 'QUIZ.ACTIONS.SAVE_AND_CLOSE',
      message: isSurvey ? 'QUIZ.NOTICE.SAVE_AND_CLOSE_SURVEY' : 'QUIZ.NOTICE.SAVE_AND_CLOSE_QUIZ',
      confirmLabel: 'QUIZ.ACTIONS.SAVE_AND_CLOSE',
    },
    submitQuestion: (isComplete: boolean) => ({
      ...(isComplete ? submission : unansweredQuestions),
      confirmLabel: 'QUIZ.BUTTON.SUBMIT',
    }),
    submitted: isSurvey ? 'TOASTR_NOTIFICATION.SURVEY_SUBMITTED' : 'TOASTR_NOTIFICATION.QUIZ_SUBMITTED',
    ended: isSurvey ? 'TOASTR_NOTIFICATION.SURVEY_EXPIRED' : 'TOASTR_NOTIFICATION.QUIZ_EXPIRED',
  };
}
