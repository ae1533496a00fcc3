import { createSelector } from '@ngxs/store';
import { AutoRedirectionState } from '~/core/session/auto-redirection.state';
import { CurrentUserState } from '~/core/session/current-user.state';

/** Selectors for opening the page that was requested before the sign-in: first its team, then its route. */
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
