import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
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
  const sendRequest = async () => {
    await Promise.resolve();
    TestBed.tick();
    TestBed.inject(PendingRequests).showInLoadingBar(NEVER).subscribe();
    TestBed.tick();
  };
  TestBed.runInInjectionContext(detectTeamSwitchWhileDisconnected);
  store.dispatch(new HubSetStatus(HubConnectionStatus.Connecting));
  store.dispatch(new HubSetStatus(HubConnectionStatus.Disconnected));

  await sendRequest();
  getTeamChecks()[0].flush({ id: 1, currentProgramId: 2 });
  await sendRequest();
  expect(getTeamChecks()).toEqual([]);
  answerRequest('Authorization/RefreshUserPrincipal', { id: 1, currentProgramId: 2 });
  await sendRequest();
  expect(getTeamChecks()).toHaveLength(1);
});
