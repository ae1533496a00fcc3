/**
 * The folders with the client's builds. `workbench` also contains the pages of src/workbench, which show single
 * components. A test run of a single feature uses one build for `client` and `workbench`. It creates the others only if
 * a spec file of the feature names them, such as `builds.android`.
 */
export const builds = {
  client: process.env['BUILD_CLIENT'] ?? 'dist',
  workbench: process.env['BUILD_WORKBENCH'] ?? 'dist-workbench',
  /** The deployed build. */
  web: process.env['BUILD_WEB'] ?? 'dist',
  android: process.env['BUILD_ANDROID'] ?? 'dist-android',
  ios: process.env['BUILD_IOS'] ?? 'dist-ios',
  /** The Android build with the test pages of src/workbench. */
  phoneWorkbench: process.env['BUILD_PHONEWORKBENCH'] ?? 'dist-android-workbench',
};
