export class DownloadHelper {
  static downloadFileByUrl(url: string, fileName = '') {
    const link = document.createElement('a');
    link.href = url;
    link.download = fileName;
    link.click();
  }
}
