import { Injectable, inject } from '@angular/core';
import { Action, type NgxsOnInit, Selector, State, type StateContext } from '@ngxs/store';
import { type Observable, map, tap } from 'rxjs';
import * as EntityListOperators from './entity-list-operators';
import { EntryCreation } from './entry-creation';
import * as FileListOperators from './file-list-operators';
import * as FileManagerActions from './file-manager.actions';
import * as FoldersActions from './folders.actions';
import { LibraryListing } from './library-listing';
import { FOLDERS_STATE, type LibraryFoldersStateModel } from './library.token';
import { addRecentTree } from './listing-rules';
import { injectSuccessMessage } from './success-message';
import { askForLatest } from '~/core/api/ask-for-latest';
import { Failures } from '~/core/api/failures';
import { NotificationType } from '~/core/enums/notifications';
import type { NamedEntity } from '~/core/models/named-entity';
import { forgetWithTeam } from '~/core/session/forget-with-team';
import type { FileEntry } from '~/files/data/file-entry';
import { FileManagerApiService } from '~/files/data/file-manager-api.service';
import { CopiedFilesInCurrentFolder } from '~/files/data/files.actions';
import { FileManagerMode } from '~/files/data/files.enums';
import { HubUpdateLibraryItemsModifiedDate } from '~/hub/hub.actions';
import { NotificationsGetNotificationsByRouteParams } from '~/notifications/notifications.actions';

type Context = StateContext<LibraryFoldersStateModel>;

const maxRecentFoldersCount = 8;

const defaults: LibraryFoldersStateModel = {
  breadcrumbs: [],
  folders: [],
  allFolders: [],
  topFolderId: null,
  status: 'unasked',
};

/** The folders of the open folder, or the recent ones, and the trail that leads there. */
@State({ name: FOLDERS_STATE, defaults })
@Injectable()
export class LibraryFoldersState implements NgxsOnInit {
  readonly ngxsOnInit = forgetWithTeam(defaults);

  private readonly api = inject(FileManagerApiService);
  private readonly creation = inject(EntryCreation);
  private readonly failures = inject(Failures);
  private readonly listing = inject(LibraryListing);
  private readonly success = injectSuccessMessage();

  @Selector()
  static breadcrumbs({ breadcrumbs }: LibraryFoldersStateModel) {
    return breadcrumbs;
  }

  @Selector()
  static folders({ folders }: LibraryFoldersStateModel) {
    return folders;
  }

  @Selector()
  static allFolders({ allFolders }: LibraryFoldersStateModel) {
    return allFolders;
  }

  @Selector()
  static selectedFolderId({ selectedFolderId }: LibraryFoldersStateModel) {
    return selectedFolderId;
  }

  @Selector()
  static topFolderId({ topFolderId }: LibraryFoldersStateModel) {
    return topFolderId;
  }

  @Action(FoldersActions.SelectedFolder)
  select({ patchState }: Context, { payload: { folderId, topFolderId } }: FoldersActions.SelectedFolder) {
    patchState({ selectedFolderId: folderId, topFolderId: topFolderId || folderId });
  }

  @Action(FoldersActions.LoadFolders, { cancelUncompleted: true })
  load(context: Context) {
    return this.list(context, this.ask());
  }

  @Action(FileManagerActions.RenewListing, { cancelUncompleted: true })
  renew({ dispatch, getState, patchState }: Context) {
    if (this.listing.isRecent || getState().status !== 'loaded') return;
    return askForLatest(
      () => getState().folders,
      () => this.ask().pipe(this.listing.whileOpen()),
    ).pipe(
      tap(folders => {
        patchState({ folders: folders ?? [] });
        dispatch(new FileManagerActions.CheckTheNeedToDisplayEmptyState());
      }),
    );
  }

  @Action(FoldersActions.LoadRecentFolders, { cancelUncompleted: true })
  loadRecent(context: Context) {
    if (!this.listing.isRecent) return context.dispatch(new FoldersActions.LoadFolders());
    return this.list(context, this.api.loadRecentFolders());
  }

  @Action(FoldersActions.ResetFolders)
  reset({ patchState }: Context) {
    patchState({ folders: [], status: 'unasked' });
  }

  @Action(FoldersActions.LoadAllFolders)
  loadAll({ patchState }: Context) {
    return this.api.loadAllFolders().pipe(
      this.failures.say('FM.MESSAGE.FOLDERS_NOT_LOADED'),
      this.listing.whileInTeam(),
      tap(folders => patchState({ allFolders: folders ?? [] })),
    );
  }

  @Action(FoldersActions.LoadEntriesForBreadcrumbs, { cancelUncompleted: true })
  loadBreadcrumbs({ dispatch, getState, patchState }: Context) {
    const { folderId } = this.listing.filter;
    if (this.listing.isRecent || !folderId) return dispatch(new FoldersActions.FoldersResetBreadcrumbs());
    const isOwn = this.listing.mode === FileManagerMode.my;
    const trail = isOwn
      ? this.api.loadBreadcrumbs(folderId)
      : this.api.loadSharedBreadcrumbs(folderId, getState().topFolderId);
    const end = (breadcrumbs: NamedEntity[] | null) => {
      patchState({ breadcrumbs: breadcrumbs ?? [] });
      dispatch(new FileManagerActions.SetLoadingState(false));
    };
    dispatch(new FileManagerActions.SetLoadingState(true));
    // Better no trail than that of the folder before.
    return trail.pipe(this.listing.whileOpen(), tap({ next: end, error: () => end([]) }));
  }

  @Action(FoldersActions.FoldersResetBreadcrumbs)
  resetBreadcrumbs({ patchState }: Context) {
    patchState({ breadcrumbs: [] });
  }

  @Action(FoldersActions.UpdatePositionOfRecentFoldersAfterChanges)
  moveToFront(context: Context, { ids }: FoldersActions.UpdatePositionOfRecentFoldersAfterChanges) {
    if (this.listing.isRecent) change(context, EntityListOperators.moveToFront(ids));
  }

  @Action(FoldersActions.CreateFolder)
  create(context: Context, { payload }: FoldersActions.CreateFolder) {
    const { place } = this.listing;
    return this.creation.createFolder(payload).pipe(
      this.failures.say('FM.MESSAGE.CREATE_FOLDER_FAILED'),
      tap(folder => {
        if (this.listing.place === place) change(context, this.add([folder]));
        context.dispatch(this.success('FM.MESSAGE.CREATE_FOLDER_COMPLETE'));
      }),
    );
  }

  @Action(FoldersActions.RenameFolder)
  rename(context: Context, { payload }: FoldersActions.RenameFolder) {
    return this.api.rename(payload).pipe(
      this.failures.say('FM.MESSAGE.RENAME_FAILED'),
      this.listing.renewWhenGone(),
      tap(folder => {
        change(context, FileListOperators.rename(folder));
        context.dispatch([
          this.success('FM.MESSAGE.RENAME_COMPLETE'),
          new FoldersActions.UpdatePositionOfRecentFoldersAfterChanges([folder.id]),
        ]);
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
  removeDeleted(context: Context, { payload, entries }: FileManagerActions.DeletedEntries) {
    change(context, FileListOperators.countDownByChildren(entries), EntityListOperators.removeByIds(payload));
  }

  @Action(FileManagerActions.MovedEntries)
  followMove(context: Context, { payload: { ids, to }, entries }: FileManagerActions.MovedEntries) {
    change(
      context,
      FileListOperators.countDownByChildren(entries),
      FileListOperators.countUp(to, ids.length),
      this.listing.isRecent ? FileListOperators.setDirectory(ids, to) : EntityListOperators.removeByIds(ids),
    );
    context.dispatch(new FoldersActions.UpdatePositionOfRecentFoldersAfterChanges(ids));
  }

  @Action(FoldersActions.CopiedFoldersIntoCurrentFolder)
  addCopies(context: Context, { payload: copies }: FoldersActions.CopiedFoldersIntoCurrentFolder) {
    if (!copies.length) return;
    const isShared = this.listing.mode === FileManagerMode.shared;
    if (!isShared) change(context, FileListOperators.countUpByChildren(copies), this.add(copies));
    context.dispatch(this.success('FM.MESSAGE.DUPLICATE_COMPLETE', copies.length));
  }

  @Action(CopiedFilesInCurrentFolder)
  countCopies(context: Context, { payload }: CopiedFilesInCurrentFolder) {
    if (this.listing.isRecent) change(context, FileListOperators.countUpByChildren(payload));
  }

  @Action(FoldersActions.CreatedFoldersSuccessfully)
  addTree(context: Context, { payload, rootFolderUuids }: FoldersActions.CreatedFoldersSuccessfully) {
    const { isRecent, isSharedRoot, filter } = this.listing;
    if (isRecent) change(context, addRecentTree(payload, rootFolderUuids, maxRecentFoldersCount));
    else if (isSharedRoot) change(context, FileListOperators.countUpByChildren(payload));
    else change(context, FileListOperators.addCreatedFolders(payload, filter.folderId));
  }

  @Action(FoldersActions.UploadedFileToFolderSuccessfully)
  countUpload(context: Context, { payload }: FoldersActions.UploadedFileToFolderSuccessfully) {
    change(context, FileListOperators.countUp(payload.directoryId));
  }

  @Action(FoldersActions.FoldersUpdateSharingStatus)
  setSharing(context: Context, { sharedAssign }: FoldersActions.FoldersUpdateSharingStatus) {
    change(context, FileListOperators.setSharing(sharedAssign));
  }

  @Action(FoldersActions.FoldersUnshare)
  unshare(context: Context, { ids }: FoldersActions.FoldersUnshare) {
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
    const sort = FileListOperators.sortEntries(this.listing.folderOrder);
    change(context, FileListOperators.setModified(fileEntryIds, modifiedDate), sort);
  }

  private ask() {
    const folderId = this.listing.filter.folderId || undefined;
    const isOwn = this.listing.mode === FileManagerMode.my;
    return isOwn ? this.api.loadFolders(folderId) : this.api.loadSharedFolders(folderId);
  }

  private list({ dispatch, patchState }: Context, request: Observable<FileEntry[] | null>) {
    patchState({ status: 'loading' });
    return request.pipe(
      this.listing.whileOpen(),
      map(folders => folders ?? []),
      tap({
        next: folders => {
          patchState({ folders, status: 'loaded' });
          dispatch([
            new FileManagerActions.CheckTheNeedToDisplayEmptyState(),
            new NotificationsGetNotificationsByRouteParams(
              NotificationType.Library,
              EntityListOperators.idsOf(folders),
            ),
          ]);
        },
        error: () => patchState({ status: 'failed' }),
      }),
    );
  }

  private add(folders: FileEntry[]) {
    return this.listing.isRecent
      ? EntityListOperators.putFirst(folders, maxRecentFoldersCount)
      : EntityListOperators.upsert(folders);
  }
}

function change({ dispatch, getState, patchState }: Context, ...operators: FileListOperators.ListOperator[]) {
  patchState({ folders: operators.reduce((folders, operator) => operator(folders), getState().folders) });
  dispatch(new FileManagerActions.CheckTheNeedToDisplayEmptyState());
}
