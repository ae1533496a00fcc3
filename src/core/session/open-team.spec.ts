import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';
import { SetCurrentTeamForUser } from './current-user.actions';
import { OpenTeam } from './open-team';
import { Failures } from '~/core/api/failures';
import { HubSetProgram } from '~/hub/hub.actions';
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
  expect(dispatched).toContainEqual(new HubSetProgram());
  expect(errorToasts()).toEqual([]);
});

it('fails aloud when the server can’t be asked', () => {
  const { answer, errorToasts, send } = setUp();
  answer('Authorization/GetCurrent', null, 500);
  expect(send).not.toHaveBeenCalled();
  expect(errorToasts()).toEqual(['TOASTR_NOTIFICATION.GENERAL_ERROR']);
});

it('lets what is on its way arrive before this window opens another team', () => {
  const { answer, http, store } = setUpSignedIn();
  const reply = new Subject<string>();
  TestBed.inject(OpenTeam)
    .sendTo(() => reply)
    .subscribe();
  answer('Authorization/GetCurrent', { id: 1, currentProgramId: 1 });
  store.dispatch(new SetCurrentTeamForUser(2));
  http.expectNone('/api/Authorization/SetProgram/2');
  reply.complete();
  http.expectOne('/api/Authorization/SetProgram/2');
});
