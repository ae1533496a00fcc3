export enum AutoRedirectRoute {
  AutoRedirectProgramSettingsRoute = 'program-settings',
}
