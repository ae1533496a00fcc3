import type { QuizQuestion } from './quiz-question';
import type { QuizQuestionSaveRequest } from '../quiz/quiz-save-request';

/**
 * Removes the ids of questions and options that another user has deleted, so that a save creates them again. The server
 * would refuse their old ids.
 */
export function clearIdsOfDeletedQuestions(
  questions: readonly QuizQuestionSaveRequest[],
  stored: readonly QuizQuestion[],
) {
  return questions.map((question): QuizQuestionSaveRequest => {
    const storedQuestion = stored.find(({ id }) => id === question.id);
    const answers = question.answers.map(answer => {
      if (!storedQuestion) return { ...answer, id: 0, quizQuestionId: 0 };
      return storedQuestion.answers.some(({ id }) => id === answer.id) ? answer : { ...answer, id: 0 };
    });
    return { ...question, id: storedQuestion?.id ?? 0, answers };
  });
}
