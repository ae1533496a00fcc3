/** A file or an empty folder that was dropped or picked. */
export interface DroppedFile {
  name: string;
  size?: number;
  /** MIME type, or "folder". */
  type: string;
  /** Inside the dropped tree, with the name at its end; that of a folder begins with a slash. */
  relativePath?: string;
  file?: File;
}
