import { QuizIndividualResultListState } from './quiz-individual-result-list.state';
import * as ResultsActions from './quiz-individual-results.actions';
import { QuizIndividualResultsSelectors } from './quiz-individual-results.selectors';
import { QuizIndividualResultsState } from './quiz-individual-results.state';
import { QuizQuestionsState } from './quiz-questions.state';
import { AnswerResult } from './quizzes.enums';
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
    reviews: () => http.match('/api/QuizReview'),
    marks: () =>
      store
        .selectSnapshot(QuizIndividualResultsState.quizIndividualResults)[1]
        .personAnswers.map(({ result }) => result),
  };
}

it('keeps each mark where it was put, however quickly they follow, and then reads the scores once', () => {
  const { dispatch, reviews, marks, results, attempts } = setUp();
  dispatch(new ResultsActions.ApproveAnswer(50));
  const [first] = reviews();
  expect(first.request.body).toMatchObject({ id: 5, result: Correct });
  dispatch(new ResultsActions.DeclineAnswer(60));
  const [second] = reviews();
  first.flush(null);
  expect([marks(), results()]).toEqual([[Correct, Incorrect], []]);
  second.flush(null);
  const [early] = results();
  dispatch(new ResultsActions.ApproveAnswer(60));
  early.flush(attempts());
  expect(marks()).toEqual([Correct, Correct]);
});

it('takes back a mark that the server refuses', () => {
  const { dispatch, reviews, marks, errorToasts } = setUp();
  dispatch(new ResultsActions.ApproveAnswer(50));
  reviews()[0].flush(null, failure);
  expect([marks(), errorToasts()]).toEqual([[NotReviewed, NotReviewed], ['QUIZ.RESULTS.MARK_FAILED']]);
});

it('marks nothing that the chosen attempt doesn’t hold', () => {
  const { dispatch, reviews } = setUp();
  dispatch([new ResultsActions.SetAttemptNumber(1), new ResultsActions.ApproveAnswer(50)]);
  expect(reviews()).toEqual([]);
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
