export class PopupWindowHelper {
  /** Returns the features for `window.open` that place a popup at the top left corner of the browser window. */
  static getWindowOptions(height: number, width: number) {
    const { screenTop, screenLeft } = window;
    return (
      'directories=no,titlebar=no,toolbar=no,location=no,status=no,menubar=no,scrollbars=no,resizable=yes,' +
      `height=${height},width=${width},top=${screenTop},left=${screenLeft}`
    );
  }
}
