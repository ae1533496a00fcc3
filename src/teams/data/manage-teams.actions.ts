/** Filters the teams page. Dispatched on phones, where the search field is in the header. */
export class SearchProgram {
  static readonly type = '[ManageTeams] Search program';
  constructor(readonly term: string | null) {}
}
