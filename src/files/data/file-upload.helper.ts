export class FileUploadHelper {
  static getFileReader() {
    return new FileReader();
  }

  /** Takes a data address as well. */
  static async base64toBlob(text: string, contentType = '') {
    const address = text.startsWith('data:') ? text : `data:${contentType};base64,${text}`;
    return (await fetch(address)).blob();
  }
}
