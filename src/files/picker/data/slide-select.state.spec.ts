import { CheckSlideParsingStatus, ForgetTask, ParseFile, ParseFileById } from './slide-select.actions';
import { SlideSelectState } from './slide-select.state';
import { ParseTaskStatus } from '~/files/data/files.enums';
import { setUpStore } from '~/testing/store';

const { End, Error: Failed, Parsing, Uploading } = ParseTaskStatus;
const serverError = { status: 500, statusText: 'Error' };

function setUpSlideImport() {
  const { store, http } = setUpStore([SlideSelectState]);
  const expectRequest = (path: string) => http.expectOne(`/api/${path}`);
  const respondWithStatus = (id: number, taskStatus: ParseTaskStatus) =>
    expectRequest(`ExecuteTask/Get/${id}`).flush({ id, taskStatus });
  /** Starts the conversion of a document. The server responds with a task that has this id. */
  function startTask(id: number) {
    store.dispatch(new ParseFileById(id * 10));
    expectRequest(`FileParse/ParseFileById/${id * 10}`).flush({ id, taskStatus: Parsing });
  }
  const getTask = () => store.selectSnapshot(SlideSelectState.task);
  const getSlides = () => store.selectSnapshot(SlideSelectState.images).map(({ content }) => content);
  return { store, http, expectRequest, respondWithStatus, startTask, getTask, getSlides };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('the status of a slide conversion is requested every five seconds until the slides are ready', () => {
  const { http, expectRequest, respondWithStatus, startTask, getSlides } = setUpSlideImport();
  startTask(1);
  for (const status of [Parsing, Uploading]) {
    respondWithStatus(1, status);
    vi.advanceTimersByTime(4_999);
    http.verify();
    vi.advanceTimersByTime(1);
  }
  respondWithStatus(1, End);
  expectRequest('FileParse/GetSlides/1').flush([{ content: 'one' }]);
  vi.advanceTimersByTime(10_000);
  http.verify();
  expect(getSlides()).toEqual(['one']);
});

it('the slides of the previous document are removed when the next document has been converted', () => {
  const { expectRequest, respondWithStatus, startTask, getSlides } = setUpSlideImport();
  startTask(1);
  respondWithStatus(1, End);
  expectRequest('FileParse/GetSlides/1').flush([{ content: 'one' }]);
  startTask(2);
  expect(getSlides()).toEqual(['one']);
  respondWithStatus(2, End);
  expect(getSlides()).toEqual([]);
});

it('late responses for earlier documents don’t replace the slides of the latest document', () => {
  const { store, http, expectRequest, respondWithStatus, startTask, getTask, getSlides } = setUpSlideImport();
  startTask(1);
  respondWithStatus(1, End);
  startTask(2);
  store.dispatch(new ParseFile(new Blob()));
  startTask(4);
  respondWithStatus(4, End);
  expectRequest('FileParse/GetSlides/4').flush([{ content: 'four' }]);

  expectRequest('FileParse/GetSlides/1').flush([{ content: 'one' }]);
  expectRequest('ExecuteTask/Get/2').flush(null, serverError);
  expectRequest('FileParse/ParseFile').flush({ id: 3, taskStatus: Parsing });
  store.dispatch(new CheckSlideParsingStatus(2));
  http.verify();
  expect([getTask(), getSlides()]).toEqual([{ id: 4, taskStatus: End }, ['four']]);
});

it('the client stops asking for the status of a slide conversion that the user has cancelled', () => {
  const { store, http, respondWithStatus, startTask } = setUpSlideImport();
  startTask(1);
  respondWithStatus(1, Parsing);
  store.dispatch(new ForgetTask());
  vi.advanceTimersByTime(10_000);
  http.verify();
});

it('a slide conversion counts as failed if the document has no slides', () => {
  const { expectRequest, respondWithStatus, startTask, getTask } = setUpSlideImport();
  startTask(1);
  respondWithStatus(1, End);
  expectRequest('FileParse/GetSlides/1').flush([]);
  expect(getTask()?.taskStatus).toBe(Failed);
});

it.each([
  ['starting the conversion', 0],
  ['requesting its status', 1],
  ['loading the slides', 2],
])('a slide conversion counts as failed if one of its requests fails (%s)', (_, successfulRequests) => {
  const { store, http, getTask } = setUpSlideImport();
  store.dispatch(new ParseFileById(10));
  for (let step = 0; step < successfulRequests; step++) http.expectOne(() => true).flush({ id: 1, taskStatus: End });
  http.expectOne(() => true).flush(null, serverError);
  vi.advanceTimersByTime(10_000);
  http.verify();
  expect(getTask()?.taskStatus).toBe(Failed);
});
