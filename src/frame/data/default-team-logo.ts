/** The logo that is shown for teams without their own one. */
export const DefaultTeamLogo = 'assets/logo_sm.png';
