/** A file or an empty folder that the user has dropped on the page or selected for an upload. */
export interface DroppedFile {
  name: string;
  size?: number;
  /** MIME type, or "folder". */
  type: string;
  /** Path including the name: "tactics/archive/plan.pdf" for a file, "/tactics/archive" for a folder. */
  relativePath?: string;
  file?: File;
}
