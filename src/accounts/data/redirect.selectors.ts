import { createSelector } from '@ngxs/store';
import { AutoRedirectionState } from '~/core/session/auto-redirection.state';
import { CurrentUserState } from '~/core/session/current-user.state';

/** Whether to open the team or the page that the user requested before the sign-in. The team is opened first. */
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
