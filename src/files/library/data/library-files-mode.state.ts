import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext } from '@ngxs/store';
import { SetFileManagerMode } from './file-manager.actions';
import { LibraryConfigService } from './library-config.service';
import { SetFilesMode } from './library-files-mode.actions';
import { FileEntryOptions } from '~/core/models/file-entry-options';
import { FileManagerMode } from '~/files/data/files.enums';

/** Switches between own, recent and shared files without a change of the URL. */
@State<null>({ name: 'libraryFilesModeState', defaults: null })
@Injectable()
export class LibraryFilesModeState {
  private readonly config = inject(LibraryConfigService);

  @Action(SetFilesMode)
  onsetFilesMode({ dispatch }: StateContext<null>, { payload: mode }: SetFilesMode) {
    this.config.setPermissions(({ canCreate }) =>
      canCreate && mode === FileManagerMode.my ? FileEntryOptions.allowOnly('create') : new FileEntryOptions(),
    );
    return dispatch(new SetFileManagerMode(mode));
  }
}
