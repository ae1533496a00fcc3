import type { Quiz } from './quiz';
import type { QuizListItem } from '../list/quiz-list-item';
import { QuizStatus, QuizType } from '../quizzes.enums';
import { formatDate } from '~/core/pipes/format-date';

const notSet = 'N/A';

/** The lines below a quiz's name speak the language of the moment: make them where they are shown. */
export class QuizHelper {
  /** The status that people see: without dates every quiz is a draft. */
  static getQuizType(quiz?: Pick<Quiz, 'status' | 'startDate' | 'endDate'> | null) {
    if (!quiz) return null;
    const isDated = quiz.startDate || quiz.endDate;
    return isDated && quiz.status in QuizStatus ? quiz.status : QuizStatus.Draft;
  }

  static generateDraftSubtitleDate({ updateTime }: QuizListItem) {
    return dayOf(updateTime);
  }

  static generateActiveSubtitleDate({ startDate, endDate, attepmtsUsed }: QuizListItem) {
    return attepmtsUsed === 0 ? `${dayOf(startDate)} - ${dayOf(endDate)}` : dayOf(endDate);
  }

  static generateIncompleteSubtitleDate({ endDate }: QuizListItem) {
    return dayOf(endDate);
  }

  static generateCompleteSubtitleDate({ passDate }: QuizListItem) {
    return dayOf(passDate);
  }

  static isInserted(quiz?: Pick<Quiz, 'quizType'> | null) {
    return quiz?.quizType === QuizType.InsertedQuiz || quiz?.quizType === QuizType.InsertedSurvey;
  }

  static isQuiz(type?: QuizType | null) {
    return type === QuizType.Quiz || type === QuizType.InsertedQuiz;
  }

  static isSurvey(type?: QuizType | null) {
    return type === QuizType.Survey || type === QuizType.InsertedSurvey;
  }
}

/** Servers write a missing date as 0, or as a number near it. */
function dayOf(seconds: number) {
  return seconds > 100_000 ? formatDate(seconds, 'M/D/YYYY') : notSet;
}
