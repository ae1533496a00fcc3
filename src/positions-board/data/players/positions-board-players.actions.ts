import type { DatatableFilterValue } from '~/core/models/datatable-filter-value';

export class SetRolesFilterTerms {
  static readonly type = '[PositionsBoardPlayers] Set roles filter terms';
  constructor(readonly filter: DatatableFilterValue) {}
}

export class PositionsBoardPlayersResetFilter {
  static readonly type = '[PositionsBoardPlayers] reset filter';
}
