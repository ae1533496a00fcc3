import { type Signal, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofActionSuccessful, select } from '@ngxs/store';
import { ApproveAccessRequest, DenyAccessRequest } from '~/admin/users/data/user-access-requests.actions';
import { UserAccessRequestsState } from '~/admin/users/data/user-access-requests.state';
import type { JoinProgramRequest } from '~/core/models/join-program-request';
import { CurrentUserState } from '~/core/session/current-user.state';

interface Moment {
  requests: JoinProgramRequest[];
  isHeld: boolean;
  teamId?: number | null;
  lastAnswer?: object;
}

/**
 * The requests to join stand above the list of users: one that comes or goes would put another row's buttons under the
 * pointer. While it moves the same ones stay, but for those that the person has answered.
 */
export function steadyRequests(isPointerMoving: Signal<boolean>) {
  const requests = select(UserAccessRequestsState.requests);
  const teamId = select(CurrentUserState.currentTeamId);
  const lastAnswer = toSignal(inject(Actions).pipe(ofActionSuccessful(ApproveAccessRequest, DenyAccessRequest)));
  return linkedSignal<Moment, JoinProgramRequest[]>({
    source: () => ({
      requests: requests(),
      isHeld: isPointerMoving(),
      teamId: teamId(),
      lastAnswer: lastAnswer(),
    }),
    computation: (now, shown) => {
      const isSteady = now.isHeld && shown?.source.teamId === now.teamId && shown?.source.lastAnswer === now.lastAnswer;
      if (!isSteady || !shown) return now.requests;
      return shown.value.map(request => now.requests.find(({ id }) => id === request.id) ?? request);
    },
  }).asReadonly();
}
