import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, dispatch, ofActionDispatched } from '@ngxs/store';
import { EMPTY, Subscription, catchError, take } from 'rxjs';
import { isKept } from './lightbox-kinds';
import { MediaDataService } from '~/core/images/media-data.service';
import { UploadedFileToCurrentFolder } from '~/files/data/files.actions';
import type { LightboxDialogData } from '~/files/data/lightbox-dialog-data';
import type { LightboxFile } from '~/files/data/lightbox-file';
import { LightboxFilesService } from '~/files/data/lightbox-files.service';
import { MediaFileHelper } from '~/files/data/media-file.helper';
import { OVERLAY_DIALOG_DATA } from '~/files/data/overlay-dialog.service';
import { DismissNotificationsByRouteParam } from '~/notifications/notifications.actions';

/** The next page is asked for on reaching this file, counted from the end. */
const pagingPlace = 5;

/** The files that one open viewer leads through, and which of them it shows. */
@Injectable()
export class LightboxList {
  private readonly data = inject(OVERLAY_DIALOG_DATA) as LightboxDialogData;
  private readonly filesService = inject(LightboxFilesService, { optional: true });
  private readonly isNative = inject(MediaDataService).isNative;
  private readonly destroyRef = inject(DestroyRef);
  private readonly dismissNotifications = dispatch(DismissNotificationsByRouteParam);

  private readonly files = signal<LightboxFile[]>([]);
  private readonly index = signal(0);
  private skipFiles = this.data.skipFiles ?? 0;
  private filesCount = this.data.filesCount ?? 0;
  private pageRequest = Subscription.EMPTY;

  readonly file = computed(() => this.files().at(this.index()));
  readonly first = computed(() => this.index() === 0);
  readonly last = computed(() => this.index() >= this.files().length - 1);

  constructor() {
    const { file, files = [] } = this.data;
    const kept = this.keep(files);
    const index = file ? kept.findIndex(other => isSameFile(other, file)) : 0;
    this.files.set(index < 0 ? [file!] : kept);
    if (index < 0) return;
    this.index.set(index);
    inject(Actions)
      .pipe(ofActionDispatched(UploadedFileToCurrentFolder), takeUntilDestroyed())
      .subscribe(({ payload }) =>
        this.newAmong(MediaFileHelper.mapFiles([payload])).forEach(file => this.takeIn(file)),
      );
  }

  next() {
    if (this.last()) return;
    this.move(1);
    if (this.index() === this.files().length - pagingPlace && this.pageRequest.closed) this.loadPage();
  }

  previous() {
    if (!this.first()) this.move(-1);
  }

  private move(step: number) {
    this.index.update(index => index + step);
    if (this.data.isLibraryFiles) this.dismissNotifications(this.file()!.id);
  }

  /** A page that fails is asked for again on the next landing. */
  private loadPage() {
    if (!this.filesService || this.skipFiles >= this.filesCount) return;
    this.pageRequest = this.filesService
      .loadFiles({ ...this.data.filterModel!, skip: this.skipFiles })
      .pipe(
        take(1),
        catchError(() => EMPTY),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(page => {
        this.skipFiles += page.length;
        this.files.set([...this.files(), ...this.newAmong(page)]);
      });
  }

  private takeIn(file: LightboxFile) {
    const { filterModel } = this.data;
    if (!filterModel) return;
    const files = this.files();
    const place = MediaFileHelper.placeAmong(files, file, filterModel.direction, filterModel.sort);
    const comesWithLaterPage = place === files.length && this.skipFiles < this.filesCount;
    this.filesCount++;
    if (comesWithLaterPage) return;
    this.skipFiles++;
    this.files.set([...files.slice(0, place), file, ...files.slice(place)]);
    if (place <= this.index()) this.index.update(index => index + 1);
    if (this.pageRequest.closed) return;
    // Nobody knows whether the server counted the new file for the page on its way.
    this.pageRequest.unsubscribe();
    this.loadPage();
  }

  private newAmong(files: LightboxFile[]) {
    return this.keep(files).filter(file => !this.files().some(held => isSameFile(held, file)));
  }

  private keep(files: LightboxFile[]) {
    return files.filter(file => isKept(file, this.isNative));
  }
}

/** An attachment on its way up has no id yet. */
function isSameFile(a: LightboxFile, b: LightboxFile) {
  return a.uuid && b.uuid ? a.uuid === b.uuid : a.id === b.id;
}
