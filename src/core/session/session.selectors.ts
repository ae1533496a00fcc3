import { createSelector } from '@ngxs/store';
import { CurrentTeamState } from './current-team.state';
import { CurrentUserState } from './current-user.state';
import { FeatureState } from './features.state';

export class SessionSelectors {
  /**
   * Person, team and features speak of the same team. During a change of teams they don't, and whatever shows or
   * checks something of the team waits. A person without a team is settled too.
   */
  static readonly isTeamSettled = createSelector(
    [CurrentUserState.user, CurrentTeamState.team, FeatureState.feature],
    (user, team, feature) => {
      const teamId = user?.currentProgramId || null;
      return !!user && teamId === (team?.id || null) && teamId === (feature?.programId || null);
    },
  );
}
