import { Injectable, inject } from '@angular/core';
import { map, of } from 'rxjs';
import { LibraryListing } from './library-listing';
import type { SearchRequest } from '~/core/models/search-request';
import type { FileEntry } from '~/files/data/file-entry';
import { FileManagerApiService } from '~/files/data/file-manager-api.service';
import { FileManagerMode } from '~/files/data/files.enums';
import { LightboxFile } from '~/files/data/lightbox-file';
import type { LightboxFilesService } from '~/files/data/lightbox-files.service';
import { MediaFileHelper } from '~/files/data/media-file.helper';

/** Loads further files of the open folder while the user browses through them in the file viewer. */
@Injectable()
export class LibraryLightboxFilesService implements LightboxFilesService {
  private readonly api = inject(FileManagerApiService);
  private readonly listing = inject(LibraryListing);

  loadFiles(query: SearchRequest) {
    if (this.listing.isRecent) return of([]);
    const page = this.listing.mode === FileManagerMode.my ? this.api.loadFiles(query) : this.api.loadSharedFiles(query);
    return page.pipe(map(files => (files ?? []).map(toLightboxFile)));
  }
}

export function toLightboxFile(entry: FileEntry) {
  const { previewUrl, downloadUrl, thumbnailUrl, videoSource, source } = entry;
  const [file] = MediaFileHelper.mapFiles([entry]);
  return new LightboxFile({ ...file, previewUrl, downloadUrl, thumbnailUrl, videoSource: videoSource || source });
}
