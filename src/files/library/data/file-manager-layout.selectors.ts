import { Selector } from '@ngxs/store';
import { FileManagerLayoutState } from './file-manager-layout.state';
import { FileManagerMode } from '~/files/data/files.enums';

export class FileManagerLayoutSelectors {
  @Selector([FileManagerLayoutState.fileManagerMode])
  static isRecentFilesLayout(mode: FileManagerMode): boolean {
    return mode === FileManagerMode.recent;
  }
}
