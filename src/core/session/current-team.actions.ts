export class InitialLoadUserCurrentTeam {
  static readonly type = '[Current Team] Initial load user current team';
}

export class LoadUserCurrentTeam {
  static readonly type = '[Current Team] Load user current team';
}

export class InitialLoadMembersOfCurrentTeam {
  static readonly type = '[Current Team] Initial load members of current team';
}

export class LoadMembersOfCurrentTeam {
  static readonly type = '[Current Team] Load members of current team';
}

export class AcceptTermsAndConditionsForTheCurrentTeam {
  static readonly type = '[Current Team] Accept terms and conditions for the current team';
}

/** Dispatched after another team has loaded, so that slices with data of the current team load the new team's data. */
export class CurrentTeamChanged {
  static readonly type = '[Current Team] Current team changed';
}
