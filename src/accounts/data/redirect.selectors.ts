import { createSelector } from '@ngxs/store';
import { AutoRedirectionState } from '~/core/session/auto-redirection.state';
import { CurrentUserState } from '~/core/session/current-user.state';

/** Whether the destination stored before the sign-in can be opened now. Its team is opened first, then its route. */
export class RedirectSelectors {
  static readonly redirectToTeam = createSelector(
    [AutoRedirectionState.destinationTeamId, CurrentUserState.teamIds],
    (teamId, teamIds) => !!teamId && teamIds.length > 0,
  );

  static readonly redirectToRoute = createSelector(
    [AutoRedirectionState.destinationRoute, RedirectSelectors.redirectToTeam, AutoRedirectionState.isTeamSet],
    (route, redirectToTeam, isTeamSet) => !!route && !redirectToTeam && isTeamSet,
  );
}
