/** A folder that the server has to create before the files of a dropped tree can go up. */
export interface UploadingFolder {
  guid: string;
  name: string;
  /** The folder around it, if that is a new one too. */
  directoryGuid: string | null;
  /** For those at the tree's top: where the tree was dropped. */
  directoryId: number | null;
}
