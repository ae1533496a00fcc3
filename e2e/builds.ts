/**
 * The folders with the client's builds. A room's run has one build for `client` and `workbench`,
 * and makes each of the others when one of its spec files says `builds.android` or the like.
 */
export const builds = {
  client: process.env['BUILD_CLIENT'] ?? 'dist',
  workbench: process.env['BUILD_WORKBENCH'] ?? 'dist-workbench',
  /** Exactly what is deployed. */
  web: process.env['BUILD_WEB'] ?? 'dist',
  android: process.env['BUILD_ANDROID'] ?? 'dist-android',
  ios: process.env['BUILD_IOS'] ?? 'dist-ios',
  /** Android's, with the workbench: for what no screen of a phone shows yet. */
  phoneWorkbench: process.env['BUILD_PHONEWORKBENCH'] ?? 'dist-android-workbench',
};
