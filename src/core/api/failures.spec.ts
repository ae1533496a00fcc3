import { ErrorHandler, Injectable, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import {
  TranslateLoader,
  TranslateService,
  type TranslationObject,
  provideTranslateService,
} from '@ngx-translate/core';
import { Action, State } from '@ngxs/store';
import { Subject, throwError } from 'rxjs';
import { BaseApiService } from './base-api.service';
import { ErrorHandlingApiService } from './error-handling-api.service';
import { Failures, type SayOptions } from './failures';
import { unchanged } from './mapper';
import { setUpStore } from '~/testing/store';

class ActingApi extends ErrorHandlingApiService {}
class PlainApi extends BaseApiService {}

class Save {
  static readonly type = '[Notes] Save';
}

class Crash {
  static readonly type = '[Notes] Crash';
}

@State({ name: 'notes', defaults: {} })
@Injectable()
class NotesState {
  private readonly api = inject(ActingApi);
  private readonly failures = inject(Failures);

  @Action(Save)
  save() {
    return this.api.httpGet('Notes', unchanged()).pipe(this.failures.say('FAILED', { params: { name: 'Plan' } }));
  }

  @Action(Crash)
  crash() {
    throw new TypeError('a fault of ours');
  }
}

function setUp() {
  const handleError = vi.fn();
  const setup = setUpStore(
    [NotesState],
    [
      ActingApi,
      PlainApi,
      provideTranslateService({ lang: 'en' }),
      { provide: ErrorHandler, useValue: { handleError } },
    ],
  );
  TestBed.inject(TranslateService).setTranslation('en', { FAILED: '{{name}} is not saved' });
  const refuse = (status: number, body: object | string | null = null) =>
    setup.http.expectOne('/api/Notes').flush(body, { status, statusText: 'No' });
  return { ...setup, refuse, handleError, failures: TestBed.inject(Failures) };
}

beforeEach(() => vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const words = { message: 'Too long' };

it.each<[string, typeof ActingApi | typeof PlainApi, number, object | string | null, SayOptions, string[]]>([
  ['the server’s words', ActingApi, 400, words, {}, ['Too long']],
  ['the key without them', ActingApi, 500, null, {}, ['KEY']],
  ['the key in place of a proxy’s page', ActingApi, 502, '<html>Bad gateway</html>', {}, ['KEY']],
  ['the key where it wins', ActingApi, 400, words, { keyWins: true }, ['KEY']],
  ['nothing of an ended session', ActingApi, 401, words, {}, []],
  ['nothing of a client that is too old', ActingApi, 460, words, { keyWins: true }, []],
  ['a 401 that nobody acts on', PlainApi, 401, null, {}, ['KEY']],
  ['a refused sign-in', ActingApi, 401, words, { anyStatus: true }, ['Too long']],
])('says %s, and lets the failure go on', (_, api, status, body, options, expected) => {
  const { failures, refuse, errorToasts } = setUp();
  const error = vi.fn();
  TestBed.inject<BaseApiService>(api)
    .httpGet('Notes', unchanged())
    .pipe(failures.say('KEY', options))
    .subscribe({ error });
  refuse(status, body);
  expect(errorToasts()).toEqual(expected);
  expect(error).toHaveBeenCalledWith(expect.objectContaining({ status }));
});

it('says one failure once, however many hear it, and the next one again', () => {
  const { store, failures, refuse, errorToasts } = setUp();
  store.dispatch(new Save()).pipe(failures.say('OTHER')).subscribe();
  store.dispatch(new Save());
  refuse(500);
  expect(errorToasts()).toEqual(['Plan is not saved']);
  store.dispatch(new Save());
  refuse(500);
  expect(errorToasts()).toHaveLength(2);
});

it.each<[string, string, (texts: Subject<TranslationObject>) => void]>([
  ['waits for the texts', 'Не сохранено', texts => (texts.next({ FAILED: 'Не сохранено' }), texts.complete())],
  ['takes those it has when they don’t come', 'Plan is not saved', texts => texts.error(new Error('No connection'))],
])('at a page’s start %s', (_, expected, end) => {
  const { failures, errorToasts } = setUp();
  vi.spyOn(console, 'warn').mockReturnValue();
  const texts = new Subject<TranslationObject>();
  vi.spyOn(TestBed.inject(TranslateLoader), 'getTranslation').mockReturnValue(texts);
  TestBed.inject(TranslateService).use('ru').subscribe({ error: vi.fn() });
  failures.tell(null, 'FAILED', { params: { name: 'Plan' } });
  expect(errorToasts()).toEqual([]);
  end(texts);
  expect(errorToasts()).toEqual([expected]);
});

it.each([new Error('No connection'), 'refused', undefined])('says the key for %s', failure => {
  const { failures, errorToasts } = setUp();
  throwError(() => failure)
    .pipe(failures.say('KEY'))
    .subscribe({ error: vi.fn() });
  expect(errorToasts()).toEqual(['KEY']);
});

it('reports the client’s own faults, but no failed request that nobody catches', async () => {
  vi.useFakeTimers();
  const { store, refuse, handleError } = setUp();
  store.dispatch(new Save());
  refuse(500);
  store.dispatch(new Save()).subscribe();
  refuse(500);
  TestBed.inject(PlainApi).httpGet('Notes', unchanged()).subscribe();
  refuse(500);
  await vi.advanceTimersByTimeAsync(1);
  expect(handleError).not.toHaveBeenCalled();

  store.dispatch(new Crash());
  await vi.advanceTimersByTimeAsync(1);
  expect(handleError).toHaveBeenCalledExactlyOnceWith(expect.any(TypeError));
  throwError(() => new TypeError('another one')).subscribe();
  expect(() => vi.advanceTimersByTime(1)).toThrow('another one');
});
