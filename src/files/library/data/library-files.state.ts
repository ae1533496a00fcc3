import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext, Store } from '@ngxs/store';
import { mergeMap, tap } from 'rxjs';
import * as EntityListOperators from './entity-list-operators';
import { LoadTags } from './file-entry-details.actions';
import * as FileListOperators from './file-list-operators';
import * as FileManagerActions from './file-manager.actions';
import { SetListSortFields } from './filter.actions';
import { UpdatePositionOfRecentFoldersAfterChanges, UploadedFileToFolderSuccessfully } from './folders.actions';
import { LibraryListing } from './library-listing';
import { LibraryPages } from './library-pages';
import { FILES_STATE, FOLDERS_STATE, type LibraryFilesStateModel, UPLOAD_STATE } from './library.token';
import { folderOfUpload, withCopies, withRenamed, withUploaded } from './listing-rules';
import { injectSuccessMessage } from './success-message';
import { Failures } from '~/core/api/failures';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import { FileEntry } from '~/files/data/file-entry';
import { FileManagerApiService } from '~/files/data/file-manager-api.service';
import * as FilesActions from '~/files/data/files.actions';
import { FileManagerMode } from '~/files/data/files.enums';
import { HubUpdateLibraryItemsModifiedDate } from '~/hub/hub.actions';

type Context = StateContext<LibraryFilesStateModel>;

const maxRecentFilesCount = 12;

const defaults: LibraryFilesStateModel = {
  files: [],
  last: [],
  sharedFilesCount: 0,
  filesCount: 0,
  isLazyLoading: false,
  isLastFileLoaded: false,
  isNextPageFailed: false,
  status: 'unasked',
};

/** The files of the open folder, or the recent ones. */
@State({ name: FILES_STATE, defaults })
@Injectable()
export class LibraryFilesState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam(defaults);

  private readonly api = inject(FileManagerApiService);
  private readonly failures = inject(Failures);
  private readonly listing = inject(LibraryListing);
  private readonly pages = inject(LibraryPages);
  private readonly store = inject(Store);
  private readonly success = injectSuccessMessage();

  @Selector()
  static files({ files }: LibraryFilesStateModel) {
    return files;
  }

  @Selector()
  static last({ last }: LibraryFilesStateModel) {
    return last;
  }

  @Selector()
  static sharedFilesCount({ sharedFilesCount }: LibraryFilesStateModel) {
    return sharedFilesCount;
  }

  @Selector()
  static filesCount({ filesCount }: LibraryFilesStateModel) {
    return filesCount;
  }

  @Selector()
  static isLazyLoading({ isLazyLoading }: LibraryFilesStateModel) {
    return isLazyLoading;
  }

  @Selector()
  static isLastFileLoaded({ isLastFileLoaded }: LibraryFilesStateModel) {
    return isLastFileLoaded;
  }

  @Selector()
  static isNextPageFailed({ isNextPageFailed }: LibraryFilesStateModel) {
    return isNextPageFailed;
  }

  @Action(FilesActions.LoadFiles)
  load(context: Context) {
    return this.pages.loadFirst(context);
  }

  @Action(FileManagerActions.RenewListing, { cancelUncompleted: true })
  renew(context: Context) {
    return this.pages.renew(context);
  }

  @Action(FilesActions.LoadRecentFiles)
  loadRecent(context: Context) {
    return this.listing.isRecent ? this.pages.loadRecent(context) : context.dispatch(new FilesActions.LoadFiles());
  }

  @Action(FilesActions.SortListFiles)
  sort(context: Context, { sort }: FilesActions.SortListFiles) {
    const order = { sort: sort.active, direction: sort.direction || 'asc' };
    const remember = () => context.dispatch(new SetListSortFields(sort));
    if (!this.listing.isRecent) return this.pages.loadSorted(context, order).pipe(tap(remember));
    change(
      context,
      FileListOperators.sortEntries(order.sort === 'fileType' ? { ...order, sort: 'fileExtension' } : order),
    );
    return remember();
  }

  @Action(FilesActions.LazyLoadingFiles)
  loadNext(context: Context) {
    return this.pages.loadNext(context);
  }

  @Action(FilesActions.LazyLoadingFilesToLimit)
  loadToLimit(context: Context) {
    const { limit } = this.listing.filter;
    return limit > context.getState().files.length ? topUp(context, limit) : undefined;
  }

  @Action(FilesActions.LazyLoadingChunksFilesByCustomProvidedQuery)
  loadChunk(context: Context, { payload }: FilesActions.LazyLoadingChunksFilesByCustomProvidedQuery) {
    return this.pages.loadChunk(context, payload);
  }

  @Action(FilesActions.FilesReset)
  reset(context: Context) {
    this.pages.reset(context);
  }

  @Action(FilesActions.GetFilesCount)
  count({ patchState }: Context, { access }: FilesActions.GetFilesCount) {
    const { folderId } = this.listing.filter;
    const count =
      access === FileManagerMode.my ? this.api.getFilesCount(folderId) : this.api.getSharedFilesCount(folderId);
    return count.pipe(
      this.listing.whileOpen(),
      tap(filesCount => patchState({ filesCount })),
    );
  }

  @Action(FilesActions.GetSharedWithMeFilesCount)
  countShared({ patchState }: Context) {
    return this.api.getSharedWithMeCount().pipe(
      this.listing.whileOpen(),
      tap(sharedFilesCount => patchState({ sharedFilesCount })),
    );
  }

  @Action(FilesActions.SaveRecentFiles)
  saveRecent({ dispatch }: Context, { ids }: FilesActions.SaveRecentFiles) {
    return this.api
      .saveRecentFiles(ids)
      .pipe(
        mergeMap(saved =>
          dispatch([
            new FilesActions.UpdateRecentFilesPositionAfterChanges(saved ?? []),
            new UpdatePositionOfRecentFoldersAfterChanges(saved ?? []),
          ]),
        ),
      );
  }

  @Action(FilesActions.UpdateRecentFilesPositionAfterChanges)
  moveToFront(context: Context, { fileIds }: FilesActions.UpdateRecentFilesPositionAfterChanges) {
    if (this.listing.isRecent) change(context, EntityListOperators.moveToFront(fileIds));
  }

  @Action(FilesActions.RenameFile)
  rename(context: Context, { payload }: FilesActions.RenameFile) {
    return this.api.rename(payload).pipe(
      this.failures.say('FM.MESSAGE.RENAME_FAILED'),
      this.listing.renewWhenGone(),
      tap(file => {
        change(context, FileListOperators.rename(file));
        if (this.listing.isRecent) change(context, EntityListOperators.moveToFront([file.id]));
        else this.placeRenamed(context, file);
        context.dispatch(this.success('FM.MESSAGE.RENAME_COMPLETE'));
      }),
    );
  }

  @Action(FileManagerActions.DeleteEntries)
  hide(context: Context, { payload }: FileManagerActions.DeleteEntries) {
    change(context, FileListOperators.markDeleted(payload));
  }

  @Action(FileManagerActions.RestoreEntries)
  restore(context: Context, { payload }: FileManagerActions.RestoreEntries) {
    change(context, FileListOperators.markActive(payload));
  }

  @Action(FileManagerActions.DeletedEntries)
  removeDeleted(context: Context, { payload }: FileManagerActions.DeletedEntries) {
    removeAndTopUp(context, payload);
    context.dispatch(new LoadTags());
  }

  @Action(FileManagerActions.MovedEntries)
  followMove(context: Context, { payload: { ids, to } }: FileManagerActions.MovedEntries) {
    if (!this.listing.isRecent) return removeAndTopUp(context, ids);
    change(context, FileListOperators.setDirectory(ids, to));
    change(context, EntityListOperators.moveToFront(ids));
  }

  @Action(FilesActions.CopiedFilesInCurrentFolder)
  addCopies(context: Context, { payload: copies }: FilesActions.CopiedFilesInCurrentFolder) {
    if (!copies.length) return;
    const { isRecent, filter, fileOrder } = this.listing;
    if (isRecent) return arrange(context, EntityListOperators.putFirst(copies, maxRecentFilesCount));
    context.patchState(withCopies(context.getState(), copies, filter, fileOrder));
    context.dispatch(this.success('FM.MESSAGE.DUPLICATE_COMPLETE', copies.length));
  }

  @Action(FilesActions.UploadedFile)
  fetchUpload(context: Context, { fileId, uuid }: FilesActions.UploadedFile) {
    if (!fileId) return;
    if (this.listing.isRecent) return context.dispatch(new FilesActions.UploadedRecentFile(fileId, uuid));
    return this.api.getFile(fileId).pipe(
      this.listing.whileInTeam(),
      mergeMap(file => (file ? this.announceUpload(context, file, uuid) : [])),
    );
  }

  @Action(FilesActions.UploadedRecentFile)
  fetchRecentUpload(context: Context, { fileId, uuid }: FilesActions.UploadedRecentFile) {
    return this.api.getRecentFilesByIds([fileId]).pipe(
      this.listing.whileInTeam(),
      mergeMap(recent => {
        if (recent?.length) return this.announceUpload(context, recent[0], uuid);
        const { fileStatuses } = this.store.selectSnapshot(UPLOAD_STATE);
        const folder = folderOfUpload(uuid, fileStatuses, this.store.selectSnapshot(FOLDERS_STATE).folders);
        return folder ? this.announceUpload(context, { id: fileId, directoryId: folder.id }, uuid) : [];
      }),
    );
  }

  @Action(FilesActions.UploadedFileToCurrentFolder)
  addUpload(context: Context, { payload: file }: FilesActions.UploadedFileToCurrentFolder) {
    const { isRecent, filter, fileOrder } = this.listing;
    const isRecentFull = isRecent && context.getState().files.length >= maxRecentFilesCount;
    if (!isRecentFull && !FileListOperators.passesFilter(file, filter)) return;
    if (isRecent) return arrange(context, EntityListOperators.putFirst([file], maxRecentFilesCount));
    context.patchState(withUploaded(context.getState(), file, filter.limit, fileOrder));
    context.dispatch(new FileManagerActions.CheckTheNeedToDisplayEmptyState());
  }

  @Action(FilesActions.UpdateVideoStatus)
  updateVideoStatus(context: Context, { payload: id }: FilesActions.UpdateVideoStatus) {
    return this.api.getVideoStatus(id).pipe(
      tap(video => {
        const file = this.listing.entries.find(entry => entry.id === id);
        if (file && video && file.videoStatus !== video.videoStatus)
          change(context, FileListOperators.setVideoStatus(id, video));
      }),
    );
  }

  @Action(FilesActions.UpdateSharingStatus)
  setSharing(context: Context, { sharedAssign }: FilesActions.UpdateSharingStatus) {
    change(context, FileListOperators.setSharing(sharedAssign));
  }

  @Action(FilesActions.FilesUnshare)
  unshare(context: Context, { ids }: FilesActions.FilesUnshare) {
    change(context, EntityListOperators.removeByIds(ids));
  }

  @Action(FileManagerActions.AddTagIdToEntry)
  addTag(context: Context, { entryId, tag }: FileManagerActions.AddTagIdToEntry) {
    change(context, FileListOperators.addTag(entryId, tag));
  }

  @Action(FileManagerActions.RemoveTagIdFromEntry)
  removeTag(context: Context, { entryId, tagId }: FileManagerActions.RemoveTagIdFromEntry) {
    change(context, FileListOperators.removeTag(entryId, tagId));
  }

  @Action(HubUpdateLibraryItemsModifiedDate)
  setModified(context: Context, { fileEntryIds, modifiedDate }: HubUpdateLibraryItemsModifiedDate) {
    const { isRecent, filter, fileOrder } = this.listing;
    change(context, FileListOperators.setModified(fileEntryIds, modifiedDate));
    if (!isRecent) arrange(context, FileListOperators.filterAndSort(filter, fileOrder));
  }

  private placeRenamed(context: Context, file: FileEntry) {
    const isListed = () => context.getState().files.some(({ id }) => id === file.id);
    if (!isListed()) return;
    context.patchState(withRenamed(context.getState(), file, this.listing.filter, this.listing.fileOrder));
    context.dispatch(new FileManagerActions.CheckTheNeedToDisplayEmptyState());
    if (!isListed()) topUp(context, 1);
  }

  private announceUpload({ dispatch }: Context, record: Partial<FileEntry>, taskUid: string) {
    const file = new FileEntry({ ...record, taskUid });
    const isHere = this.listing.isHere(file);
    return dispatch(
      isHere ? new FilesActions.UploadedFileToCurrentFolder(file) : new UploadedFileToFolderSuccessfully(file),
    );
  }
}

/** Changes the files of the loaded pages. */
function arrange({ dispatch, getState, patchState }: Context, operator: FileListOperators.ListOperator) {
  patchState({ files: operator(getState().files) });
  dispatch(new FileManagerActions.CheckTheNeedToDisplayEmptyState());
}

/** Changes those that wait in `last` too. */
function change(context: Context, operator: FileListOperators.ListOperator) {
  context.patchState({ last: operator(context.getState().last) });
  arrange(context, operator);
}

function removeAndTopUp(context: Context, ids: number[]) {
  const before = context.getState().files.length;
  change(context, EntityListOperators.removeByIds(ids));
  const removed = before - context.getState().files.length;
  if (removed) topUp(context, removed);
}

function topUp({ dispatch, getState }: Context, limit: number) {
  return dispatch(
    new FilesActions.LazyLoadingChunksFilesByCustomProvidedQuery({ skip: getState().files.length, limit }),
  );
}
