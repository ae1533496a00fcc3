import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { steadyRequests } from './steady-requests';
import { ChangeUserRole, DenyAccessRequest } from '~/admin/users/data/user-access-requests.actions';
import { UserAccessRequestsState } from '~/admin/users/data/user-access-requests.state';
import { JoinProgramRequest } from '~/core/models/join-program-request';
import { HubPersonSendRequestToJoin } from '~/hub/hub.actions';
import { setUpSignedIn } from '~/testing/signed-in';

const [nora, ingrid] = [1, 2].map(id => new JoinProgramRequest({ id }));

function setUp() {
  const session = setUpSignedIn([UserAccessRequestsState]);
  const isPointerMoving = signal(false);
  const requests = TestBed.runInInjectionContext(() => steadyRequests(isPointerMoving));
  const shown = () => requests().map(({ id, roleProgramId }) => (roleProgramId ? `${id} as ${roleProgramId}` : id));
  const come = (request: JoinProgramRequest) => session.store.dispatch(new HubPersonSendRequestToJoin(request));
  come(nora);
  expect(shown()).toEqual([1]);
  isPointerMoving.set(true);
  return { ...session, isPointerMoving, shown, come };
}

it('lets a request wait that comes while the pointer moves', () => {
  const { isPointerMoving, shown, come } = setUp();
  come(ingrid);
  expect(shown()).toEqual([1]);
  isPointerMoving.set(false);
  expect(shown()).toEqual([1, 2]);
});

it('shows the role that the person has chosen, with which they approve', () => {
  const { store, shown } = setUp();
  store.dispatch(new ChangeUserRole(1, 112));
  expect(shown()).toEqual(['1 as 112']);
});

it('takes away at once what the person has answered', () => {
  const { store, answer, shown } = setUp();
  store.dispatch(new DenyAccessRequest(nora));
  answer('JoinProgramRequest/Deny', {});
  expect(shown()).toEqual([]);
});

it('shows none of the former team', () => {
  const { workIn, shown } = setUp();
  workIn(2);
  expect(shown()).toEqual([]);
});
