import { QuizIndividualResultListState } from './quiz-individual-result-list.state';
import * as ResultsActions from './quiz-individual-results.actions';
import { QuizIndividualResultsSelectors } from './quiz-individual-results.selectors';
import { QuizIndividualResultsState } from './quiz-individual-results.state';
import { QuizQuestionsState } from '../questions/quiz-questions.state';
import { AnswerResult } from '../quizzes.enums';
import { AccessFlag, PermissionSection } from '~/core/enums/access';
import { CurrentUser } from '~/core/models/current-user';
import { setUpSignedIn } from '~/testing/signed-in';

const { NotReviewed, Correct, Incorrect } = AnswerResult;
const failure = { status: 500, statusText: 'Broken' };

function setUp() {
  const session = setUpSignedIn([QuizIndividualResultListState, QuizIndividualResultsState, QuizQuestionsState]);
  const { store, http, hold } = session;
  const accesses = [{ feature: PermissionSection.QuizViewProgressSection, access: AccessFlag.View }];
  const current = new CurrentUser({ id: 1, currentProgramId: 1, accesses });
  hold({ authState: { ...store.snapshot().authState, currentUserState: { current } } });
  const answers = [5, 6].map(id => ({ id, quizId: 7, quizQuestionId: id * 10, quizAnswerId: id, result: NotReviewed }));
  const attempts = () => [
    { id: 1, personId: 3, attemptNumber: 1, personAnswers: [] },
    { id: 2, personId: 3, attemptNumber: 2, personAnswers: answers },
  ];
  const dispatch = (action: object) => store.dispatch(action).subscribe({ error: () => undefined });
  const results = () => http.match('/api/QuizIndividualResult/7').filter(({ cancelled }) => !cancelled);
  dispatch(new ResultsActions.GetPersonQuizIndividualResult(7));
  results()[0].flush(attempts());
  dispatch([new ResultsActions.SetSelectedPersonId(3), new ResultsActions.SetAttemptNumber(2)]);
  return {
    ...session,
    dispatch,
    attempts,
    results,
    /** Reads the attempt first. */
    review: (action: object, stored = attempts()) => {
      dispatch(action);
      results()[0]?.flush(stored);
      return http.match('/api/QuizReview');
    },
    marks: () =>
      store
        .selectSnapshot(QuizIndividualResultsState.quizIndividualResults)[1]
        .personAnswers.map(({ result }) => result),
  };
}

it('keeps each mark where it was put, however quickly they follow, and then reads the scores once', () => {
  const { review, marks, results, attempts } = setUp();
  const [first] = review(new ResultsActions.ApproveAnswer(50));
  expect(first.request.body).toMatchObject({ id: 5, result: Correct });
  const [second] = review(new ResultsActions.DeclineAnswer(60));
  first.flush(null);
  expect([marks(), results()]).toEqual([[Correct, Incorrect], []]);
  second.flush(null);
  const [early] = results();
  review(new ResultsActions.ApproveAnswer(60));
  early.flush(attempts());
  expect(marks()).toEqual([Correct, Correct]);
});

it('takes back a mark that the server refuses', () => {
  const { review, marks, errorToasts } = setUp();
  review(new ResultsActions.ApproveAnswer(50))[0].flush(null, failure);
  expect([marks(), errorToasts()]).toEqual([[NotReviewed, NotReviewed], ['QUIZ.RESULTS.MARK_FAILED']]);
});

it.each([
  ['shows the mark that another coach has given meanwhile', Incorrect, ['QUIZ.RESULTS.MARKED_ALREADY']],
  ['sends no mark twice', Correct, []],
])('%s', (_, result, toasts) => {
  const { review, marks, errorToasts, attempts } = setUp();
  const stored = attempts().map(attempt => ({
    ...attempt,
    personAnswers: attempt.personAnswers.map(answer => ({ ...answer, result })),
  }));
  expect(review(new ResultsActions.ApproveAnswer(50), stored)).toEqual([]);
  expect([marks(), errorToasts()]).toEqual([[result, NotReviewed], toasts]);
});

it.each([
  ['that waits for a mark', [false, true, false], 2],
  ['that is the latest', [false, false, false], 3],
])('opens the attempt of a person %s', (_, waiting, expected) => {
  const { hold, dispatch, store } = setUp();
  const attempts = waiting.map((needReview, index) => ({ personId: 4, attemptNumber: index + 1, needReview }));
  hold({ quizIndividualResultsState: { quizIndividualResults: [{ personId: 3, needReview: true }, ...attempts] } });
  dispatch(new ResultsActions.SetSelectedPersonId(4));
  expect(store.selectSnapshot(QuizIndividualResultsState.attemptNumber)).toBe(expected);
});

it('marks nothing that the chosen attempt doesn’t hold', () => {
  const { dispatch, review } = setUp();
  dispatch(new ResultsActions.SetAttemptNumber(1));
  expect(review(new ResultsActions.ApproveAnswer(50))).toEqual([]);
});

it('shows nobody else’s results under a quiz', () => {
  const { dispatch, http, store } = setUp();
  dispatch(new ResultsActions.GetQuizIndividualResult(8));
  dispatch(new ResultsActions.GetQuizIndividualResult(9));
  http.expectOne('/api/QuizIndividualResult/GetPersonalResults/8').flush([{ id: 80 }]);
  expect(store.selectSnapshot(QuizIndividualResultsState.quizIndividualResults)).toEqual([]);
});

it('passes over every question for somebody who never submitted', () => {
  const { dispatch, store, hold } = setUp();
  hold({ quizQuestionsState: { quizQuestions: [{ id: 50 }, { id: 60 }] } });
  dispatch(new ResultsActions.SetSelectedPersonId(4));
  const [attempt] = store.selectSnapshot(QuizIndividualResultsSelectors.quizIndividualResults);
  expect([attempt.attemptNumber, attempt.personAnswers.map(({ quizAnswerId }) => quizAnswerId)]).toEqual([
    0,
    [null, null],
  ]);
});
