export class PopupWindowHelper {
  /** Window features that place a popup over the browser's own corner. */
  static getWindowOptions(height: number, width: number) {
    const { screenTop, screenLeft } = window;
    return (
      'directories=no,titlebar=no,toolbar=no,location=no,status=no,menubar=no,scrollbars=no,resizable=yes,' +
      `height=${height},width=${width},top=${screenTop},left=${screenLeft}`
    );
  }
}
