import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { patch } from '@ngxs/store/operators';
import { mergeMap, tap } from 'rxjs';
import { EntryCreation } from './entry-creation';
import * as FileManagerActions from './file-manager.actions';
import { CopiedFoldersIntoCurrentFolder } from './folders.actions';
import { LibraryEntriesSelectors } from './library-entries.selectors';
import { LibraryListing } from './library-listing';
import { FILEMANAGER_STATE, type FilemanagerStateModel } from './library.token';
import { withDescendants } from './listing-rules';
import { injectSuccessMessage } from './success-message';
import { Failures } from '~/core/api/failures';
import { FileKind } from '~/core/enums/files';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { ShowErrorToastr } from '~/core/toasts/toast-notification.actions';
import type { FileEntry } from '~/files/data/file-entry';
import { FileManagerApiService } from '~/files/data/file-manager-api.service';
import { CopiedFilesInCurrentFolder } from '~/files/data/files.actions';
import { FileManagerViewMode } from '~/files/data/files.enums';

type Context = StateContext<FilemanagerStateModel>;

const defaults: FilemanagerStateModel = { mode: FileManagerViewMode.Grid, isLoading: false, showEmptyState: false };

/** How the listing is shown, and what is done to files and folders alike. */
@State({ name: FILEMANAGER_STATE, defaults })
@Injectable()
export class FilemanagerState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam<FilemanagerStateModel>(patch({ showEmptyState: false }));

  private readonly api = inject(FileManagerApiService);
  private readonly creation = inject(EntryCreation);
  private readonly failures = inject(Failures);
  private readonly listing = inject(LibraryListing);
  private readonly store = inject(Store);
  private readonly success = injectSuccessMessage();

  @Selector()
  static mode({ mode }: FilemanagerStateModel) {
    return mode;
  }

  @Selector()
  static isLoading({ isLoading }: FilemanagerStateModel) {
    return isLoading;
  }

  @Selector()
  static showEmptyState({ showEmptyState }: FilemanagerStateModel) {
    return showEmptyState;
  }

  @Action(FileManagerActions.SwitchMode)
  switchMode({ getState, patchState }: Context) {
    const { Grid, List } = FileManagerViewMode;
    patchState({ mode: getState().mode === Grid ? List : Grid });
  }

  @Action(FileManagerActions.SetLoadingState)
  setLoading(context: Context, { payload }: FileManagerActions.SetLoadingState) {
    context.patchState({ isLoading: payload });
    this.checkEmptyState(context);
  }

  @Action(FileManagerActions.CheckTheNeedToDisplayEmptyState)
  checkEmptyState({ patchState }: Context) {
    const { isSharedRoot, filter } = this.listing;
    const isLoaded = this.store.selectSnapshot(LibraryEntriesSelectors.status) === 'loaded';
    const isEmpty = !this.store.selectSnapshot(LibraryEntriesSelectors.entries).length;
    const isNarrowed = !!filter.query || filter.fileEntryTypes.length > 0;
    patchState({ showEmptyState: isSharedRoot && isLoaded && isEmpty && !isNarrowed });
  }

  /** An upload or an archive may fail long after its screen has closed. */
  @Action(FileManagerActions.FileManagerSetError)
  showError({ dispatch }: Context, { payload }: FileManagerActions.FileManagerSetError) {
    dispatch(new ShowErrorToastr(payload));
  }

  @Action(FileManagerActions.DuplicateEntries)
  duplicate({ dispatch }: Context, { entryIds }: FileManagerActions.DuplicateEntries) {
    const { place } = this.listing;
    return this.creation.duplicate(entryIds).pipe(
      this.failures.say('FM.MESSAGE.DUPLICATE_FAILED'),
      this.listing.renewWhenGone(),
      mergeMap(copies => {
        if (!copies?.length) return [];
        if (this.listing.place !== place) return dispatch(this.success('FM.MESSAGE.DUPLICATE_COMPLETE', copies.length));
        return dispatch([
          new CopiedFoldersIntoCurrentFolder(copies.filter(isFolder)),
          new CopiedFilesInCurrentFolder(copies.filter(copy => !isFolder(copy))),
        ]);
      }),
    );
  }

  @Action(FileManagerActions.MoveEntries)
  move({ dispatch }: Context, { payload }: FileManagerActions.MoveEntries) {
    const { place } = this.listing;
    return this.api.moveEntries(payload).pipe(
      this.failures.say('FM.MESSAGE.MOVE_FAILED'),
      this.listing.renewWhenGone(),
      tap(reply => {
        const move = { ids: reply?.ids ?? payload.ids, to: reply?.to ?? payload.to };
        if (this.listing.place === place) dispatch(new FileManagerActions.MovedEntries(move, this.listed(move.ids)));
        // Whoever has gone there meanwhile sees them arrive.
        else if (this.listing.filter.folderId === move.to) this.listing.renew();
        dispatch(this.success('FM.MESSAGE.MOVE_COMPLETE', reply?.ids?.length || 1));
      }),
    );
  }

  @Action(FileManagerActions.DeleteEntries)
  delete({ dispatch }: Context, { payload: ids }: FileManagerActions.DeleteEntries) {
    return this.api.deleteEntries(ids).pipe(
      this.failures.say('FM.MESSAGE.DELETE_FAILED'),
      tap({
        next: () => {
          const gone = this.listing.isRecent ? withDescendants(ids, this.listing.entries) : ids;
          dispatch([
            new FileManagerActions.DeletedEntries(gone, this.listed(gone)),
            this.success('FM.MESSAGE.DELETE_COMPLETE', ids.length),
          ]);
        },
        error: () => dispatch(new FileManagerActions.RestoreEntries(ids)),
      }),
      this.listing.renewWhenGone(),
    );
  }

  private listed(ids: number[]) {
    const sought = new Set(ids);
    return this.listing.entries.filter(({ id }) => sought.has(id));
  }
}

function isFolder({ fileType }: FileEntry) {
  return fileType === FileKind.Directory;
}
