import { type Signal, inject, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Actions, ofActionSuccessful, select } from '@ngxs/store';
import { ApproveAccessRequest, DenyAccessRequest } from '~/admin/users/data/user-access-requests.actions';
import { UserAccessRequestsState } from '~/admin/users/data/user-access-requests.state';
import type { JoinProgramRequest } from '~/core/models/join-program-request';
import { CurrentUserState } from '~/core/session/current-user.state';

interface RequestsSnapshot {
  requests: JoinProgramRequest[];
  isPointerMoving: boolean;
  teamId?: number | null;
  lastAnswer?: object;
}

/**
 * Returns the requests to join the team, but keeps the list stable while the pointer is moving. Otherwise the rows
 * would move, and the user could click the button of the wrong row.
 */
export function injectStableJoinRequests(isPointerMoving: Signal<boolean>) {
  const requests = select(UserAccessRequestsState.requests);
  const teamId = select(CurrentUserState.currentTeamId);
  const lastAnswer = toSignal(inject(Actions).pipe(ofActionSuccessful(ApproveAccessRequest, DenyAccessRequest)));
  return linkedSignal<RequestsSnapshot, JoinProgramRequest[]>({
    source: () => ({
      requests: requests(),
      isPointerMoving: isPointerMoving(),
      teamId: teamId(),
      lastAnswer: lastAnswer(),
    }),
    computation: (current, previous) => {
      const isSameTeam = previous?.source.teamId === current.teamId;
      const hasNewAnswer = previous?.source.lastAnswer !== current.lastAnswer;
      // While the pointer is moving, no rows are added or removed, so that the user doesn't click the wrong one. But
      // the list is always updated after the user has answered a request or opened another team.
      if (!previous || !current.isPointerMoving || !isSameTeam || hasNewAnswer) return current.requests;
      return previous.value.map(request => current.requests.find(({ id }) => id === request.id) ?? request);
    },
  }).asReadonly();
}
