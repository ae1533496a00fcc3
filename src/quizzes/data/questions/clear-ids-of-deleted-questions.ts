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
    if (!storedQuestion) {
      const newAnswers = question.answers.map(answer => ({ ...answer, id: 0, quizQuestionId: 0 }));
      return { ...question, id: 0, answers: newAnswers };
    }
    const isStored = (answerId: number) => storedQuestion.answers.some(({ id }) => id === answerId);
    const answers = question.answers.map(answer => (isStored(answer.id) ? answer : { ...answer, id: 0 }));
    return { ...question, answers };
  });
}
