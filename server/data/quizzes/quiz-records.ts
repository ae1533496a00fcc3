import { PermissionSection as Section } from '../../../src/core/enums/access';
import { QuizStatus } from '../../../src/quizzes/data/quizzes.enums';
import type { Quiz as QuizModel } from '../../../src/quizzes/data/quiz/quiz';
import type { QuizListItem } from '../../../src/quizzes/data/list/quiz-list-item';
import type { QuizNavigation } from '../../../src/quizzes/data/navigation/quiz-navigation';
import type { Wire } from '../../wire';
import { fullNameOf, type Person } from '../people';
import { can } from '../rights';
import { personById, type World } from '../world';
import { isAssigned, participantIdsOf } from './access';
import { attemptsOf, hasTryLeft, isFree, progressOf, scoreOf, waitingIn } from './attempts';
import { statusOf, type Quiz } from './quizzes';

/** Until then who answers it isn't told which options are right. */
export const canShowResponses = (quiz: Quiz, personId: number) =>
  statusOf(quiz) === QuizStatus.Completed || (quiz.isShowResultAfterAllottedAttempts && !hasTryLeft(quiz, personId));

export function toQuiz(world: World, quiz: Quiz, { id: personId }: Person): Wire<QuizModel> {
  const { attempts, score, status } = progressOf(quiz, personId);
  return {
    id: quiz.id,
    name: quiz.name,
    quizType: quiz.quizType,
    status: statusOf(quiz),
    startDate: quiz.startDate,
    endDate: quiz.endDate,
    maxAttempts: quiz.maxAttempts,
    minPassScore: quiz.minPassScore,
    isRandQuestions: quiz.isRandQuestions,
    isRandAnswers: quiz.isRandAnswers,
    isShowResultAfterAllottedAttempts: quiz.isShowResultAfterAllottedAttempts,
    ownerId: quiz.ownerId,
    hasQuestions: quiz.questions.length > 0,
    totalQuestions: quiz.questions.length,
    assignedUsers: participantIdsOf(world, quiz).length,
    canShowResponses: canShowResponses(quiz, personId),
    personQuizStatus: status,
    attempts,
    score: score ?? 0,
  };
}

/** Some answers wait for a mark, and the person may both give marks and open the page for it. */
export const needsMarksOf = (world: World, quiz: Quiz, person: Person) =>
  waitingIn(quiz).length > 0 &&
  [Section.QuizModule, Section.QuizGradingSection].every(section => can(world, person, quiz.programId, section));

export function toListItem(world: World, quiz: Quiz, person: Person, isAssigned: boolean): Wire<QuizListItem> {
  const { begun, last, attempts, status } = progressOf(quiz, person.id);
  const needGrading = needsMarksOf(world, quiz, person);
  return {
    id: quiz.id,
    name: quiz.name,
    quizType: quiz.quizType,
    status: statusOf(quiz),
    personQuizStatus: status,
    isAssigned,
    needGrading,
    gradeCount: needGrading ? waitingIn(quiz).length : 0,
    attepmtsUsed: attempts,
    attemptCount: quiz.maxAttempts,
    answersCount: new Set(begun?.answers.map(({ quizQuestionId }) => quizQuestionId)).size,
    questionsCount: quiz.questions.length,
    startDate: quiz.startDate,
    endDate: quiz.endDate,
    updateTime: quiz.updateTime,
    passDate: last?.submitTime ?? 0,
    ownerName: fullNameOf(personById(world, quiz.ownerId)!),
  };
}

export const toNavigation = (world: World, quiz: Quiz, person: Person): Wire<QuizNavigation> => ({
  id: quiz.id,
  name: quiz.name,
  status: statusOf(quiz),
  isAssigned: isAssigned(world, person, quiz),
  attepmtsUsed: attemptsOf(quiz, person.id).length,
  attemptReviewed: lastReviewedOf(quiz, person.id),
});

/** The last attempt that a coach had to mark, and has. */
function lastReviewedOf(quiz: Quiz, personId: number) {
  const freeIds = quiz.questions.filter(isFree).map(({ id }) => id);
  const reviewed = attemptsOf(quiz, personId).findLast(
    attempt =>
      scoreOf(quiz, attempt).score !== null &&
      attempt.answers.some(answer => answer.quizAnswerId !== null && freeIds.includes(answer.quizQuestionId)),
  );
  return reviewed?.number;
}
