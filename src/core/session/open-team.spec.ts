import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';
import { SetCurrentTeamForUser } from './current-user.actions';
import { OpenTeam } from './open-team';
import { Failures } from '~/core/api/failures';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubSetProgram, HubSetStatus } from '~/hub/hub.actions';
import { HubService } from '~/hub/hub.service';
import { HubState } from '~/hub/hub.state';
import { setUpSignedIn } from '~/testing/signed-in';

function setUp() {
  const session = setUpSignedIn();
  const send = vi.fn(() => of('stored'));
  const failed = vi.fn();
  const stored = TestBed.inject(OpenTeam).sendTo(send).pipe(TestBed.inject(Failures).say());
  stored.subscribe({ error: failed });
  return { ...session, send, failed };
}

it('sends to the team that this window shows', () => {
  const { answer, send } = setUp();
  expect(send).not.toHaveBeenCalled();
  answer('Authorization/GetCurrent', { id: 1, currentProgramId: 1 });
  expect(send).toHaveBeenCalledOnce();
});

it('sends nothing to a team that another window has opened, and follows it there', () => {
  const { answer, dispatched, errorToasts, failed, send } = setUp();
  answer('Authorization/GetCurrent', { id: 1, currentProgramId: 2 });
  expect([send, failed].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
  expect(dispatched).toContainEqual(expect.any(HubSetProgram));
  expect(errorToasts()).toEqual([]);
});

it('fails aloud when the server can’t be asked', () => {
  const { answer, errorToasts, send } = setUp();
  answer('Authorization/GetCurrent', null, 500);
  expect(send).not.toHaveBeenCalled();
  expect(errorToasts()).toEqual(['TOASTR_NOTIFICATION.GENERAL_ERROR']);
});

it('lets what is on its way arrive before this window opens another team', async () => {
  const { answer, http, store } = setUpSignedIn();
  const reply = new Subject<string>();
  TestBed.inject(OpenTeam)
    .sendTo(() => reply)
    .subscribe();
  answer('Authorization/GetCurrent', { id: 1, currentProgramId: 1 });
  store.dispatch(new SetCurrentTeamForUser(2));
  http.expectNone('/api/Authorization/SetProgram/2');
  reply.complete();
  await vi.waitFor(() => http.expectOne('/api/Authorization/SetProgram/2'));
});

it('asks beside the read, and sends nothing once another team is open here', () => {
  const { answer, workIn } = setUpSignedIn();
  const [send, failed] = [vi.fn(() => of(null)), vi.fn()];
  const save = () => {
    const reading = new Subject<string>();
    TestBed.inject(OpenTeam).sendTo(send, reading).subscribe({ error: failed });
    return reading;
  };
  const reading = save();
  answer('Authorization/GetCurrent', { id: 1, currentProgramId: 1 });
  reading.next('stored');
  expect(send).toHaveBeenCalledExactlyOnceWith('stored');

  const nextReading = save();
  workIn(2);
  nextReading.next('stored');
  expect([send, failed].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

describe('while the live line stands', () => {
  const connect = () => new HubSetStatus(HubConnectionStatus.Connected);
  const save = () =>
    TestBed.inject(OpenTeam)
      .sendTo(() => of(null))
      .subscribe({ error: () => null });
  const setUp = () => {
    vi.useFakeTimers();
    const session = setUpSignedIn([HubState], [{ provide: HubService, useValue: {} }]);
    session.store.dispatch(connect());
    const questions = () => session.http.match('/api/Authorization/GetCurrent').length;
    return { ...session, questions };
  };
  afterEach(() => vi.useRealTimers());

  it.each([
    ['holds for 5 seconds', 4999, null, 0],
    ['is asked for anew after them', 5000, null, 1],
    ['is asked for anew when the line was away', 10, connect, 1],
    ['is asked for anew when another window has opened a team', 10, () => new HubSetProgram(), 1],
  ])('the answer %s', async (_, pause, change, count) => {
    const { agreeOnTeam, questions, store } = setUp();
    save();
    agreeOnTeam();
    await vi.advanceTimersByTimeAsync(pause);
    if (change) store.dispatch(change());
    save();
    expect(questions()).toBe(count);
  });

  it('a question without an answer keeps nobody else waiting, and fails after 5 seconds', async () => {
    const { http } = setUp();
    const failed = vi.fn();
    const ask = () => TestBed.inject(OpenTeam).whenAgreed().subscribe({ error: failed });
    ask();
    ask();
    await vi.advanceTimersByTimeAsync(1000);
    ask();
    expect(http.match('/api/Authorization/GetCurrent')).toHaveLength(2);
    await vi.advanceTimersByTimeAsync(4000);
    expect(failed).toHaveBeenCalledTimes(2);
  });
});
