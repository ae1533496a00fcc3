/**
 * Creates a team from the form for new teams. This action completes before the server has answered. The action
 * `CreateTeam` tells whether the team was created.
 */
export class CreateNewTeam {
  static readonly type = '[TeamCreation] Create new team';
}
