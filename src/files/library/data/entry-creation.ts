import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, expand, filter, forkJoin, map, mergeMap, of, throwError, toArray } from 'rxjs';
import { idsOf } from './entity-list-operators';
import { LibraryListing } from './library-listing';
import { isRefusal } from '~/core/api/is-refusal';
import { type Creation, SingleCreation } from '~/core/api/single-creation';
import { OpenTeam } from '~/core/session/open-team';
import { FileEntry } from '~/files/data/file-entry';
import { FileManagerApiService } from '~/files/data/file-manager-api.service';
import { FileManagerMode } from '~/files/data/files.enums';
import type { UploadingFolder } from '~/files/data/uploading-folder';

interface Creating {
  create(): Observable<FileEntry[]>;
  /** Reads all among which the new entries will stand. */
  search(): Observable<FileEntry[]>;
  /** Whether a new entry there is one of them. */
  isSought(entry: FileEntry): boolean;
}

/** Makes entries of the library once, in the team that shows them. What one press makes is one creation. */
@Injectable({ providedIn: 'root' })
export class EntryCreation {
  private readonly api = inject(FileManagerApiService);
  private readonly listing = inject(LibraryListing);
  private readonly openTeam = inject(OpenTeam);
  private readonly entries = new SingleCreation<string, FileEntry[]>();
  private readonly trees = new SingleCreation<UploadingFolder[], FileEntry[]>();

  createFolder(folder: Pick<FileEntry, 'name' | 'directoryId'>) {
    const name = folder.name.trim();
    return this.create(`${folder.directoryId}/${name}`, {
      create: () => this.api.createFolder(folder).pipe(map(created => [created])),
      search: () => this.foldersIn(folder.directoryId),
      isSought: entry => entry.name === name,
    }).pipe(map(([created]) => created));
  }

  /** Copies lie beside their originals, or at the person's own top. */
  duplicate(ids: number[]) {
    const originals = this.listing.entries.filter(({ id }) => ids.includes(id));
    const folderIds = new Set([null, ...originals.map(({ directoryId }) => directoryId || null)]);
    const names = originals.map(({ name }) => name.replace(/\.[^.]+$/, ''));
    return this.create(ids.join(), {
      create: () => this.api.duplicateEntries(ids),
      search: () =>
        forkJoin(Array.from(folderIds, id => this.newestIn(id, ids.length))).pipe(map(lists => lists.flat())),
      isSought: copy => names.some(name => copy.name.includes(name)),
    });
  }

  createTree(folders: UploadingFolder[]) {
    const creation: Creation<UploadingFolder[], FileEntry[]> = {
      create: folders => this.api.createFolders(folders),
      find: lost => this.findTree(lost, folders),
      update: (_, created) => of(created),
    };
    return this.trees.store(`${this.listing.teamId}/${shapeOf(folders)}`, folders, creation, this.openTeam);
  }

  /** Whoever sees the lost entries in the listing wants others. */
  private create(key: string, { create, search, isSought }: Creating) {
    const listedIds = new Set(idsOf(this.listing.entries));
    const creation: Creation<string, FileEntry[]> = {
      create,
      find: (_, isNew) =>
        search().pipe(
          map(entries => entries.filter(({ id, createTime }) => isNew({ id, createDate: createTime }))),
          map(entries => unlessEmpty(entries.filter(entry => !listedIds.has(entry.id) && isSought(entry)))),
        ),
      update: (_, created) => of(created),
    };
    return this.entries.store(`${this.listing.teamId}/${key}`, key, creation, this.openTeam);
  }

  /** The folders there, and enough of its files to have `count` new ones among them. */
  private newestIn(folderId: number | null, count: number) {
    const query = { folderId, sort: 'updateTime', direction: 'desc', limit: count + 50 } as const;
    const files = this.isShared(folderId) ? this.api.loadSharedFiles(query) : this.api.loadFiles(query);
    return forkJoin([files, this.foldersIn(folderId)]).pipe(
      map(([files, folders]) => [...(files ?? []), ...folders]),
      // Where a person may not look, they can't have made anything.
      catchError(failure => (isRefusal(failure) ? of([]) : throwError(() => failure))),
    );
  }

  private foldersIn(folderId: number | null) {
    const folders = this.isShared(folderId) ? this.api.loadSharedFolders(folderId) : this.api.loadFolders(folderId);
    return folders.pipe(map(folders => folders ?? []));
  }

  private isShared(folderId: number | null) {
    return !!folderId && this.listing.mode === FileManagerMode.shared;
  }

  /** Each folder carries the guid that it was made from. Here it is as if it had just been made from the new one. */
  private findTree(lost: UploadingFolder[], folders: UploadingFolder[]) {
    const guids = new Map(lost.map(({ guid }, index) => [guid, folders[index].guid]));
    const arrivedIn = (folderId: number | null) =>
      this.foldersIn(folderId).pipe(
        mergeMap(found => found),
        filter(({ taskUid }) => guids.has(taskUid!)),
      );
    return arrivedIn(lost[0].directoryId).pipe(
      expand(({ id }) => arrivedIn(id)),
      map(folder => new FileEntry({ ...folder, taskUid: guids.get(folder.taskUid!), filesCount: 0 })),
      toArray(),
      map(unlessEmpty),
    );
  }
}

/** The same for the same tree in the same place, whose guids are new each time. */
function shapeOf(folders: UploadingFolder[]) {
  const guids: (string | null)[] = folders.map(({ guid }) => guid);
  return JSON.stringify(folders.map(folder => [folder.name, folder.directoryId, guids.indexOf(folder.directoryGuid)]));
}

function unlessEmpty(found: FileEntry[]) {
  return found.length ? found : null;
}
