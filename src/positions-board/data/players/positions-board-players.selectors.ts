import { createSelector } from '@ngxs/store';
import { PositionsBoardPlayersState } from './positions-board-players.state';
import { CurrentTeamState } from '~/core/session/current-team.state';

/** What the filter offers beside the team's roles. */
const owner = 0;

export class PositionsBoardPlayersSelectors {
  /** The team's people in the chosen roles; without a choice everybody. */
  static readonly filterPlayers = createSelector(
    [CurrentTeamState.members, CurrentTeamState.ownerId, PositionsBoardPlayersState.filter],
    (members, ownerId, { items }) =>
      items?.length
        ? members.filter(({ id, roleId }) => items.includes(roleId) || (id === ownerId && items.includes(owner)))
        : members,
  );
}
