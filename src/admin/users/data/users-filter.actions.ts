import type { DatatableFilterValue } from '~/core/models/datatable-filter-value';

export class SetFilterTerms {
  static readonly type = '[UsersFilter] Set filter terms';
  /** `payload.items` contains the ids of roles. `payload.defaultItems` contains the labels of statuses. */
  constructor(readonly payload: Partial<DatatableFilterValue>) {}
}

export class SetSearchTerm {
  static readonly type = '[UsersFilter] Set search term';
  constructor(readonly payload?: string | null) {}
}

export class ResetFilterTerm {
  static readonly type = '[UsersFilter] Reset filter term';
}

export class SetUsersFilterTeam {
  static readonly type = '[UsersFilter] Set team';
  constructor(readonly payload: number | null) {}
}
