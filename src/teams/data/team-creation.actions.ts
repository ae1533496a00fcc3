/**
 * Creates a team from the form of the page for new teams. The action doesn't wait for the server: whether the team was
 * created is the result of the action `CreateTeam`.
 */
export class CreateNewTeam {
  static readonly type = '[TeamCreation] Create new team';
}
