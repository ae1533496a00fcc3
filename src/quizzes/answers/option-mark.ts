import type { QuizAnswer } from '../data/questions/quiz-answer';
import { QuizHelper } from '../data/quiz/quiz.helper';
import type { QuizType } from '../data/quizzes.enums';

export type OptionMark = 'plain' | 'chosen' | 'missed' | 'right' | 'wrong';

/** What a person's results say of an option. Nothing is right or wrong in a survey. */
export function markOf(
  { isSelected, isTrue }: Pick<QuizAnswer, 'isSelected' | 'isTrue'>,
  quizType?: QuizType | null,
): OptionMark {
  if (QuizHelper.isSurvey(quizType)) return isSelected ? 'chosen' : 'plain';
  if (isSelected) return isTrue ? 'right' : 'wrong';
  return isTrue ? 'missed' : 'plain';
}
