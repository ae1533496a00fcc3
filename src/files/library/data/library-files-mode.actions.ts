import type { FileManagerMode } from '~/files/data/files.enums';

export class SetFilesMode {
  static readonly type = '[Library] Set files mode';
  constructor(readonly payload: FileManagerMode) {}
}
