/** Copies of the server's files in the phone's storage. */
export abstract class DeviceFiles {
  abstract readonly keepsLocalCopies: boolean;
  /** Elements show the stored copy instead of the server's address. */
  abstract readonly showsLocalCopies: boolean;
  /** The viewer gets the stored file's path on the device instead of its address in the page. */
  abstract readonly opensRawPaths: boolean;

  /** Ends in "/". */
  abstract dataDirectory(): string;
  abstract checkFile(directory: string, name: string): Promise<unknown>;
  abstract download(url: string, path: string, options: { headers: Record<string, unknown> }): Promise<unknown>;
  abstract removeRecursively(directory: string, name: string): Promise<{ success: boolean }>;
  abstract displaySrc(path: string): string;
  abstract openSrc(src: string): string;
  abstract webViewSrc(src: string): string;
  /** Tells whether the path is that of a file being uploaded from the device. */
  abstract isLocalUpload(path: string): boolean;
}
