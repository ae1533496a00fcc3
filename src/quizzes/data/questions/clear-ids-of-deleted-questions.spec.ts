import { clearIdsOfDeletedQuestions } from './clear-ids-of-deleted-questions';
import type { QuizQuestion } from './quiz-question';
import type { QuizQuestionSaveRequest } from '../quiz/quiz-save-request';

it('questions and options that another user has deleted are created again by a save', () => {
  const createOption = (id: number, quizQuestionId: number) => ({ id, quizQuestionId });
  const questions = [
    { id: 1, answers: [createOption(11, 1), createOption(12, 1), createOption(0, 0)] },
    { id: 2, answers: [createOption(21, 2)] },
  ] as QuizQuestionSaveRequest[];
  const stored = [{ id: 1, answers: [{ id: 12 }] }] as QuizQuestion[];
  expect(clearIdsOfDeletedQuestions(questions, stored)).toEqual([
    { id: 1, answers: [createOption(0, 1), createOption(12, 1), createOption(0, 0)] },
    { id: 0, answers: [createOption(0, 0)] },
  ]);
});
