import { PermissionSection as Section } from '../../../src/core/enums/access';
import type { PersonAnswer } from '../../../src/quizzes/data/attempts/person-answer';
import type { QuizIndividualResult } from '../../../src/quizzes/data/results/quiz-individual-result';
import type { QuizIndividualResultListItem } from '../../../src/quizzes/data/results/quiz-individual-result-list-item';
import { AnswerResult, QuizStatus } from '../../../src/quizzes/data/quizzes.enums';
import { fullNameOf } from '../../data/people';
import { existingQuiz, isOpenTo, participantIdsOf, quizFor } from '../../data/quizzes/access';
import { attemptsOf, progressOf, scoreOf, waitingIn, type Attempt } from '../../data/quizzes/attempts';
import { statusOf, type Quiz } from '../../data/quizzes/quizzes';
import { personById } from '../../data/world';
import { idIn, oneOf, read, whole } from '../../input';
import { allow, found, refuse } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { endMarking, tellOf } from './news';

const { Correct, Incorrect } = AnswerResult;
const { QuizViewProgressSection, QuizGradingSection } = Section;

export const results: Area = (api, service) => {
  const { world } = service;

  api.get('/QuizIndividualResult/GetPersonalResults/:id', ({ person, params }) => {
    const quiz = existingQuiz(world, idIn(params));
    allow(isOpenTo(world, person, quiz), 'This quiz is not for you.');
    return attemptsOf(quiz, person.id).map(attempt => toResult(quiz, attempt));
  });

  api.get('/QuizIndividualResult/:id', ({ person, params }) => {
    const quiz = quizFor(world, person, idIn(params), QuizViewProgressSection);
    return quiz.attempts.map(attempt => toResult(quiz, attempt));
  });

  api.get('/QuizIndividualResultList/:id', ({ person, params }) => {
    const quiz = quizFor(world, person, idIn(params), QuizViewProgressSection);
    return participantIdsOf(world, quiz).map(id => toRow(quiz, id, fullNameOf(personById(world, id)!)));
  });

  api.post('/QuizReview', ({ person, body }) => {
    const { id, quizId, result } = read(body, { id: whole, quizId: whole, result: oneOf<AnswerResult>(AnswerResult) });
    const quiz = quizFor(world, person, quizId, QuizGradingSection);
    if (![Correct, Incorrect].includes(result)) refuse(400, 'An answer is either right or wrong.');
    const ofAnswer = ({ answers }: Attempt) => answers.some(answer => answer.id === id);
    const attempt = found(quiz.attempts.find(ofAnswer), 'This answer no longer exists.');
    const { needReview } = scoreOf(quiz, attempt);
    attempt.answers = attempt.answers.map(answer => (answer.id === id ? { ...answer, result } : answer));
    const isFinished = needReview && !scoreOf(quiz, attempt).needReview;
    if (isFinished) tellOf(service, quiz, person, [attempt.personId], 'Your score is in.');
    if (!waitingIn(quiz).length) endMarking(service, quiz);
  });
};

const toResult = (quiz: Quiz, attempt: Attempt): Wire<QuizIndividualResult> => ({
  id: attempt.id,
  personId: attempt.personId,
  attemptNumber: attempt.number,
  submitDate: attempt.submitTime,
  ...scoreOf(quiz, attempt),
  personAnswers: attempt.answers.map((answer): Wire<PersonAnswer> => ({ ...answer, quizId: quiz.id })),
});

function toRow(quiz: Quiz, personId: number, name: string): Wire<QuizIndividualResultListItem> {
  const { attempts, last, status, score } = progressOf(quiz, personId);
  return {
    id: personId,
    name,
    quizStatus: status,
    isQuizExpired: statusOf(quiz) === QuizStatus.Completed,
    score,
    correctAnswers: last ? scoreOf(quiz, last).correctAnswers : 0,
    totalQuestions: quiz.questions.length,
    attempts,
    completionDate: last?.submitTime ?? 0,
  };
}
