import { createSelector } from '@ngxs/store';
import { AutoRedirectionState } from '~/core/session/auto-redirection.state';
import { CurrentUserState } from '~/core/session/current-user.state';

/** Tells what to open after the sign-in: first the team that the user has requested, then the requested page. */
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
