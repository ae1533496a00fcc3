/** The phone's header asks the page below it to search. */
export class SearchProgram {
  static readonly type = '[ManageTeams] Search program';
  constructor(readonly term: string | null) {}
}
