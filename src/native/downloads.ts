/** Saves files for the person who uses the client. */
export abstract class Downloads {
  abstract download(url: string, name?: string, mimeType?: string): Promise<unknown>;
  abstract downloadOrOpen(url: string, name?: string, mimeType?: string, saveName?: string): Promise<unknown>;
  abstract canSaveToGallery(): boolean;
  abstract saveToGallery(image: string, format: 'PNG' | 'JPG'): Promise<unknown>;

  /** Without a page load, which would ask first about what it could cut off. */
  downloadOrNavigate(url: string, name?: string, mimeType?: string) {
    return this.download(url, name, mimeType);
  }
}
