import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { detectTeamSwitchWhileDisconnected } from './detect-team-switch-while-disconnected';
import { PendingRequests } from '~/core/loading-bar/pending-requests';
import { HubConnectionStatus } from '~/hub/hub-connection-status';
import { HubSetStatus } from '~/hub/hub.actions';
import { HubService } from '~/hub/hub.service';
import { HubState } from '~/hub/hub.state';
import { setUpSignedInUser } from '~/testing/signed-in-user';

it('while the client is disconnected, each request also checks whether the user’s current team has changed', async () => {
  const { store, http, answerRequest } = setUpSignedInUser([HubState], [{ provide: HubService, useValue: {} }]);
  const getTeamChecks = () => http.match('/api/Authorization/GetCurrent');
  const sendQuickRequest = async () => {
    TestBed.inject(PendingRequests).showInLoadingBar(EMPTY).subscribe();
    await Promise.resolve();
  };
  TestBed.runInInjectionContext(detectTeamSwitchWhileDisconnected);
  store.dispatch(new HubSetStatus(HubConnectionStatus.Connecting));
  store.dispatch(new HubSetStatus(HubConnectionStatus.Disconnected));

  await sendQuickRequest();
  getTeamChecks()[0].flush({ id: 1, currentProgramId: 2 });
  await sendQuickRequest();
  expect(getTeamChecks()).toEqual([]);
  answerRequest('Authorization/RefreshUserPrincipal', { id: 1, currentProgramId: 2 });
  await sendQuickRequest();
  answerRequest('Authorization/GetCurrent', { id: 1, currentProgramId: 2 });
  await Promise.resolve();
  expect(getTeamChecks()).toEqual([]);
});
