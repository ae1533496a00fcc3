import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom } from 'rxjs';
import { askEarly, keepSession } from './early-replies';
import { earlyReplyInterceptor } from './early-reply.interceptor';

const url = '/api/Roster';

/** The page's head asks for the address, which the server answers when the test says so. */
function setUp() {
  const sent = new Subject<Response>();
  vi.stubGlobal('fetch', () => firstValueFrom(sent));
  keepSession('1/1');
  askEarly(url);
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([earlyReplyInterceptor])), provideHttpClientTesting()],
  });
  const http = TestBed.inject(HttpClient);
  const server = TestBed.inject(HttpTestingController);
  return {
    http,
    answerHead: async (status = 200) => {
      sent.next(new Response('"early"', { status }));
      await pause();
    },
    /** What the client gets, a request of its own being answered by "anew". */
    ask: async (meanwhile: () => unknown = () => undefined) => {
      const reply = firstValueFrom(http.get(url));
      reply.catch(() => undefined);
      await meanwhile();
      await pause();
      server.match(url).forEach(request => request.flush('anew'));
      return reply;
    },
  };
}

const pause = () => new Promise(resolve => setTimeout(resolve));

afterEach(() => vi.unstubAllGlobals());

it('hands an early reply to the first who asks, also while it is under way', async () => {
  const { ask, answerHead } = setUp();
  expect(await ask(answerHead)).toBe('early');
  expect(await ask()).toBe('anew');
});

it.each<[string, string, (http: HttpClient) => unknown]>([
  ['early', 'a search', http => http.post('/api/Quiz/Search', {}).subscribe()],
  ['anew', 'a change', http => http.put('/api/Quiz', {}).subscribe()],
  ['anew', 'some seconds', () => vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 3_001)],
  ['anew', 'a change of team in another window', () => keepSession('1/2')],
  ['anew', 'a log-off in another window', () => keepSession(null)],
])('answers %s after %s', async (answer, _, happen) => {
  const { ask, answerHead, http } = setUp();
  await answerHead();
  happen(http);
  expect(await ask()).toBe(answer);
});

it('asks anew when somebody else has signed in while the reply was under way', async () => {
  const { ask, answerHead } = setUp();
  const reply = ask(async () => {
    keepSession('2/1');
    await answerHead();
  });
  expect(await reply).toBe('anew');
});

it('hands over a refusal as well', async () => {
  const { ask, answerHead } = setUp();
  await expect(ask(() => answerHead(500))).rejects.toMatchObject({ status: 500, error: 'early', url });
});
