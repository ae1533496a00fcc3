/** The iOS app keeps what is being uploaded in a folder of its own. */
export function isPathOfLoadingImageOnIOS(path: string) {
  return path.includes('/PostFiles/');
}
