/** Makes a team of what the slice's form holds. It doesn't wait for the server: `CreateTeam` tells how that went. */
export class CreateNewTeam {
  static readonly type = '[TeamCreation] Create new team';
}
