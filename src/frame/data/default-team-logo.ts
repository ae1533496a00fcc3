/** Stands in for a team without a logo. */
export const DefaultTeamLogo = 'assets/logo_sm.png';
