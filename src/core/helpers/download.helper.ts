export class DownloadHelper {
  static downloadFileByUrl(url: string, fileName = '') {
    const link = document.createElement('a');
    link.href = url;
    link.download = fileName;
    link.click();
  }

  /** Saves a file that is held in memory. */
  static downloadFile(file: Blob, fileName: string) {
    const url = URL.createObjectURL(file);
    this.downloadFileByUrl(url, fileName);
    // The browser reads the address only after the click has been handled.
    setTimeout(() => URL.revokeObjectURL(url), 60_000);
  }
}
