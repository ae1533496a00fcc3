export interface RenameDirectoryRequest {
  id: number;
  name: string;
  oldName: string;
}
