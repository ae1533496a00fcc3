import type { QuizQuestion } from './quiz-question';
import type { QuizQuestionSaveRequest } from '../quiz/quiz-save-request';

/** What somebody else has deleted meanwhile is stored anew: the server refuses ids that it no longer has. */
export function withoutGoneIds(questions: readonly QuizQuestionSaveRequest[], stored: readonly QuizQuestion[]) {
  return questions.map((question): QuizQuestionSaveRequest => {
    const held = stored.find(({ id }) => id === question.id);
    const answers = question.answers.map(answer => {
      if (!held) return { ...answer, id: 0, quizQuestionId: 0 };
      return held.answers.some(({ id }) => id === answer.id) ? answer : { ...answer, id: 0 };
    });
    return { ...question, id: held?.id ?? 0, answers };
  });
}
