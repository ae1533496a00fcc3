/** The logo that is shown for teams without a logo of their own. */
export const DefaultTeamLogo = 'assets/logo_sm.png';
