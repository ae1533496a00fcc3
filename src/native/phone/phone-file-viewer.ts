import { FileViewer } from '../file-viewer';

export abstract class PhoneFileViewer extends FileViewer {
  abstract openInAnotherApp(path: string, mimeType: string): Promise<unknown>;

  async openFile(path: string, mimeType: string) {
    try {
      await this.openInAnotherApp(path, mimeType);
      console.log('File is opened');
    } catch {
      console.log(`There are no applications able to open ${mimeType} file`);
    }
  }
}
