import { Injectable, inject } from '@angular/core';
import { type Observable, map, of, tap } from 'rxjs';
import type { NewTagAssignment, TagAssignment } from './entry-tag';
import type { FileActivity } from './file-activity';
import { FileApiService } from './file-api.service';
import { FileEntry } from './file-entry';
import { breadcrumbsPath, foldersPath, recentFilesPath, recentFoldersPath } from './first-requests';
import type { LibraryFilesQuery } from './library-files-query';
import type { UploadingFolder } from './uploading-folder';
import { BaseApiService } from '~/core/api/base-api.service';
import { Failures } from '~/core/api/failures';
import { into, listOf, unchanged } from '~/core/api/mapper';
import { withQuery } from '~/core/api/with-query';
import type { FileAccessLevel } from '~/core/enums/access';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import type { AttachedFile } from '~/core/models/attached-file';
import { FileOperation } from '~/core/models/file-operation';
import { LibraryFileSharing } from '~/core/models/library-file-sharing';
import { NamedEntity } from '~/core/models/named-entity';
import { Downloads } from '~/native/downloads';

/** The top has no id: its path ends in the word "null" or "undefined", whichever the caller gives. */
type FolderId = number | null | undefined;
export type VideoState = Pick<FileEntry, 'videoStatus' | 'videoSource' | 'posterSource'>;

export interface EntryCreateAccess {
  accessLevel: FileAccessLevel;
}

export interface EntriesMove {
  ids: number[];
  /** Null for the top. */
  to: number | null;
}

@Injectable({ providedIn: 'root' })
export class LibraryFileApiService extends BaseApiService {
  private readonly fileApiService = inject(FileApiService);
  private readonly downloads = inject(Downloads);
  private readonly failures = inject(Failures);

  loadTags() {
    return this.httpGet('LibraryFileTagList', listOf(NamedEntity));
  }

  loadAssignedTags(id: number) {
    return this.httpGet(`LibraryFileAssignedTag/GetFileTags/${id}`, unchanged());
  }

  loadFilesTags(ids: number[]) {
    return this.httpLightPost('LibraryFileAssignedTag/GetFilesTags', unchanged<TagAssignment[]>(), { ids });
  }

  createTag(assignment: NewTagAssignment) {
    return this.httpPost('LibraryFileAssignedTag', unchanged<TagAssignment>(), assignment);
  }

  /** Answers with the assignment's id, or with the tag's when no entry carries that any more. */
  deleteTag(assignmentId: number) {
    return this.httpDelete('LibraryFileAssignedTag', assignmentId, unchanged<number>());
  }

  getCreateAccess(folderId: number) {
    return this.httpGet(`LibraryFile/GetCreateAccess/${folderId}`, unchanged<EntryCreateAccess | null>());
  }

  loadFileSharing(id: number) {
    return this.httpGet(`LibraryFileSharing/${id}`, into(LibraryFileSharing));
  }

  loadActivities(id: number) {
    return this.httpGet(`LibraryFileActivityList/${id}`, unchanged<FileActivity[]>());
  }

  loadFiles(query: LibraryFilesQuery) {
    return this.httpLightPost('LibraryFileList/Files', listOf(FileEntry), query);
  }

  loadSharedFiles(query: LibraryFilesQuery) {
    return this.httpLightPost('LibraryFileList/SharedFiles', listOf(FileEntry), query);
  }

  loadRecentFiles() {
    return this.httpGet(recentFilesPath, listOf(FileEntry));
  }

  saveRecentFiles(ids: number[]) {
    return this.httpLightPost('RecentFile/Save', unchanged<number[]>(), { ids });
  }

  getRecentFilesByIds(ids: number[]) {
    return this.httpLightPost('RecentFile/GetRecentFilesByIds', listOf(FileEntry), { ids });
  }

  getFile(id: number) {
    return this.httpGet(`LibraryFile/GetFile/${id}`, into(FileEntry));
  }

  getVideoStatus(id: number) {
    return this.httpGet(`LibraryFileEntry/GetVideoStatus/${id}`, unchanged<VideoState>());
  }

  getFilesCount(folderId: FolderId) {
    return this.httpGet(`LibraryFileList/FilesCount/${folderId}`, unchanged<number>());
  }

  getSharedFilesCount(folderId: FolderId) {
    return this.httpGet(`LibraryFileList/SharedFilesCount/${folderId}`, unchanged<number>());
  }

  getSharedWithMeCount() {
    return this.httpGet('LibraryFileList/SharedWithMeCount', unchanged<number>());
  }

  loadFolders(folderId: FolderId) {
    return this.httpGet(foldersPath(folderId), listOf(FileEntry));
  }

  loadSharedFolders(folderId: FolderId) {
    return this.httpGet(`LibraryFileList/SharedFolders/${folderId}`, listOf(FileEntry));
  }

  loadRecentFolders() {
    return this.httpGet(recentFoldersPath, listOf(FileEntry));
  }

  loadAllFolders() {
    return this.httpGet('LibraryFileList/AllFolders', listOf(FileEntry));
  }

  loadBreadcrumbs(folderId: number) {
    return this.httpGet(breadcrumbsPath(folderId), listOf(NamedEntity));
  }

  loadSharedBreadcrumbs(folderId: number, topFolderId: FolderId) {
    const path = withQuery('LibraryFileList/SharedBreadcrumbs', { folderId, topFolderId });
    return this.httpGet(path, listOf(NamedEntity));
  }

  createFolder(folder: Pick<FileEntry, 'name' | 'directoryId'>) {
    return this.httpPost('LibraryFile/CreateFolder', into(FileEntry), folder);
  }

  /** Each new folder carries the guid that it was made from as its `taskUid`. */
  createFolders(folders: UploadingFolder[]) {
    return this.httpPost('LibraryFile/CreateFolders', listOf(FileEntry), folders);
  }

  rename(request: Pick<FileEntry, 'id' | 'name'>) {
    return this.httpPut('LibraryFile/Rename', into(FileEntry), request);
  }

  duplicateEntries(ids: number[]) {
    return this.httpPut('LibraryFile/Duplicate', listOf(FileEntry), { ids });
  }

  moveEntries(request: EntriesMove) {
    return this.httpPut('LibraryFile/Move', unchanged<EntriesMove>(), request).pipe(
      // What is on its way may have missed the move.
      tap(() => this.clearInFlight(foldersPath(request.to ?? undefined))),
    );
  }

  deleteEntries(ids: number[]) {
    return this.httpPost('LibraryFile/Delete', unchanged(), { ids }).pipe(map(() => ids));
  }

  upload(part: AttachedFile, path = 'LibraryFile/Upload', until?: Observable<unknown>) {
    return this.fileApiService.upload(part, path, until);
  }

  /** The server drops the parts that it has of this upload. */
  deleteChunk(fileGuid: string) {
    return this.httpLightDelete('LibraryFile/DeleteChunk', fileGuid, unchanged());
  }

  previewFile(id: number) {
    return this.fileApiService.previewFile(id);
  }

  downloadBlob(id: number) {
    return this.fileApiService.downloadSingle(id);
  }

  downloadFile(id: number, name?: string, mimeType?: string) {
    return this.download(FileUrlHelper.getDownloadUrl(id), name, mimeType);
  }

  /** Has the server pack the entries; `getOperations` tells when the archive is ready. */
  downloadMulti(ids: number[]) {
    return this.httpLightPost('LibraryFileEntry/DownloadMultiStart/null', into(FileOperation), ids);
  }

  downloadZip(guid: string, name: string) {
    const segment = encodeURIComponent(name).replaceAll('%20', ' ');
    return this.download(`/api/LibraryFileEntry/DownloadMultiResult/${encodeURIComponent(guid)}/${segment}`);
  }

  /** Leaves the file to the platform, without waiting; a refusal is told when it comes. */
  download(url: string, name?: string, mimeType?: string) {
    this.downloads
      .downloadOrOpen(url, name, mimeType)
      .catch(failure => this.failures.tell(failure, 'TOASTR_NOTIFICATION.CANT_DOWNLOAD_FILE', { keyWins: true }));
    return of(true);
  }

  getOperations() {
    return this.httpGet('LibraryFileOperationList/Get', listOf(FileOperation));
  }

  deleteOperations(ids: number[]) {
    return this.httpLightPost('LibraryFileOperation/Delete', listOf(FileOperation), ids);
  }

  getSupportedPreviewFileExtensions() {
    return this.fileApiService.getSupportedPreviewFileExtensions();
  }

  getSupportedThumbnailFileExtensions() {
    return this.fileApiService.getSupportedThumbnailFileExtensions();
  }
}
