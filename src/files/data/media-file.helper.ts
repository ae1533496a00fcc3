export class MediaFileHelper {
  /** The iOS app keeps what is being uploaded in a folder of its own. */
  static isPathOfLoadingImageOnIOS(path: string) {
    return path.includes('/PostFiles/');
  }
}
