import { createSelector } from '@ngxs/store';
import { PositionsBoardPlayersState } from './positions-board-players.state';
import { CurrentTeamState } from '~/core/session/current-team.state';

export class PositionsBoardPlayersSelectors {
  /** The team's people in the chosen roles; without a choice everybody. */
  static readonly filterPlayers = createSelector(
    [CurrentTeamState.members, PositionsBoardPlayersState.filter],
    (members, { items }) => (items?.length ? members.filter(({ roleId }) => items.includes(roleId)) : members),
  );
}
