import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { injectStableJoinRequests } from './inject-stable-join-requests';
import { ChangeUserRole, DenyAccessRequest } from '~/admin/users/data/user-access-requests.actions';
import { UserAccessRequestsState } from '~/admin/users/data/user-access-requests.state';
import { JoinProgramRequest } from '~/core/models/join-program-request';
import { HubPersonSendRequestToJoin } from '~/hub/hub.actions';
import { setUpSignedInUser } from '~/testing/signed-in-user';

const [nora, ingrid] = [1, 2].map(id => new JoinProgramRequest({ id }));

function setUp() {
  const session = setUpSignedInUser([UserAccessRequestsState]);
  const isPointerMoving = signal(false);
  const requests = TestBed.runInInjectionContext(() => injectStableJoinRequests(isPointerMoving));
  const getShownRequests = () =>
    requests().map(({ id, roleProgramId }) => (roleProgramId ? `${id} as ${roleProgramId}` : id));
  const addRequest = (request: JoinProgramRequest) => session.store.dispatch(new HubPersonSendRequestToJoin(request));
  addRequest(nora);
  expect(getShownRequests()).toEqual([1]);
  isPointerMoving.set(true);
  return { ...session, isPointerMoving, getShownRequests, addRequest };
}

it('a new join request appears only when the mouse stops, so that no button moves away from the pointer', () => {
  const { isPointerMoving, getShownRequests, addRequest } = setUp();
  addRequest(ingrid);
  expect(getShownRequests()).toEqual([1]);
  isPointerMoving.set(false);
  expect(getShownRequests()).toEqual([1, 2]);
});

it('a role chosen for a join request is shown immediately, even while the moving mouse delays new requests', () => {
  const { store, getShownRequests } = setUp();
  store.dispatch(new ChangeUserRole(1, 112));
  expect(getShownRequests()).toEqual(['1 as 112']);
});

it('a denied join request disappears immediately, even while the moving mouse delays new requests', () => {
  const { store, answerRequest, getShownRequests } = setUp();
  store.dispatch(new DenyAccessRequest(nora));
  answerRequest('JoinProgramRequest/Deny', {});
  expect(getShownRequests()).toEqual([]);
});

it('a change of team removes the join requests of the former team', () => {
  const { switchTeam, getShownRequests } = setUp();
  switchTeam(2);
  expect(getShownRequests()).toEqual([]);
});
