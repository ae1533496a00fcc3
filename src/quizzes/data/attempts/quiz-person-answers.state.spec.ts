import { QuizPersonAnswersState } from './quiz-person-answers.state';
import { GetQuizPersonAnswers } from '../quiz/quiz-details.actions';
import { QuizDetailsState } from '../quiz/quiz-details.state';
import { PersonQuizStatus } from '../quizzes.enums';
import { QUIZ_PERSON_ANSWERS_STATE } from '../quizzes.token';
import { setUpSignedIn } from '~/testing/signed-in';

const { NotStarted, InProgress, Completed } = PersonQuizStatus;

it.each([
  ['a first attempt', NotStarted, 1],
  ['an attempt that was begun elsewhere', InProgress, 1],
  ['a new attempt after the last was submitted', Completed, 0],
])('asks for the saved answers of %s: %i', (_, personQuizStatus, requests) => {
  const { store, http, hold } = setUpSignedIn([QuizDetailsState, QuizPersonAnswersState]);
  hold({ quizDetailsState: { quizDetails: { id: 7, personQuizStatus } } });
  store.dispatch(new GetQuizPersonAnswers(7));
  expect(http.match('/api/QuizAnswer/7')).toHaveLength(requests);
});

it('holds the answers of the last quiz alone, and says when they didn’t come', () => {
  const { store, http } = setUpSignedIn([QuizDetailsState, QuizPersonAnswersState]);
  store.dispatch(new GetQuizPersonAnswers(7));
  const late = http.expectOne('/api/QuizAnswer/7');
  store.dispatch(new GetQuizPersonAnswers(8));
  if (!late.cancelled) late.flush({ quizId: 7 });
  expect(store.selectSnapshot(QuizPersonAnswersState.quizPersonAnswers)).toBeNull();
  http.expectOne('/api/QuizAnswer/8').flush(null, { status: 500, statusText: 'Broken' });
  expect(store.selectSnapshot(QUIZ_PERSON_ANSWERS_STATE).status).toBe('failed');
});
