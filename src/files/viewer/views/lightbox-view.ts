import { Directive, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { type Observable, of } from 'rxjs';
import { Failures } from '~/core/api/failures';
import { DownloadHelper } from '~/core/helpers/download.helper';
import { FileExtensionHelper } from '~/core/helpers/file-extension.helper';
import { oneAtATime } from '~/core/helpers/one-at-a-time';
import { MediaDataService } from '~/core/images/media-data.service';
import { FileApiService } from '~/files/data/file-api.service';
import { LightboxButtonType } from '~/files/data/files.enums';
import type { LightboxFile } from '~/files/data/lightbox-file';

const { Close, Download } = LightboxButtonType;

/** What the viewer gives to the view of every kind of file and hears from it, and what all views do alike. */
@Directive()
export abstract class LightboxView {
  protected readonly media = inject(MediaDataService);
  protected readonly api = inject(FileApiService);
  protected readonly failures = inject(Failures);

  readonly file = input.required<LightboxFile>();
  /** In place of the view's own. */
  readonly buttons = input<LightboxButtonType[]>();
  readonly close = output();
  /** 1 asks for the next file, -1 for the previous one. */
  readonly swipe = output<number>();

  readonly name = linkedSignal(() => this.file().name);
  /** What can't be shown can't be zoomed, turned or printed. */
  readonly toolbarItems = computed(() =>
    (this.buttons() ?? this.defaultButtons).filter(item => !this.hasFailed() || item === Download || item === Close),
  );
  /** Until then a spinner stands in for the content. */
  readonly isLoaded = signal(false);
  readonly hasFailed = signal(false);

  /** The app on iOS offers no download of what it shows and plays itself. */
  protected readonly downloadAndClose = this.media.isNative && this.media.isIos ? [Close] : [Download, Close];
  protected readonly defaultButtons = this.downloadAndClose;

  private readonly downloadOnce = oneAtATime(() => this.download());

  /** Hears every item of the toolbar. A view that knows more of them passes the rest on to this. */
  executeCommand(command: LightboxButtonType) {
    if (command === Download) this.downloadOnce();
    if (command === Close) this.close.emit();
  }

  /** Ends the spinner with one toast, however often it is called. */
  protected fail(cause?: unknown) {
    if (this.hasFailed()) return;
    this.hasFailed.set(true);
    this.failures.tell(cause, 'LIGHT_BOX.CANT_OPEN', { keyWins: true, params: { name: this.name() } });
  }

  protected download() {
    const { source, fileMimeType } = this.file();
    void this.media.downloadFile(source, this.downloadName(), fileMimeType).then(isTaken => {
      if (!isTaken) this.failures.tell(null, 'TOASTR_NOTIFICATION.CANT_DOWNLOAD_FILE');
    });
  }

  /** Saves the bytes at hand, or fetches them first. It goes on when the view is left. */
  protected downloadBlob(blob?: Blob) {
    const name = this.downloadName();
    (blob ? of(blob) : this.fetchFile())
      .pipe(this.failures.say('TOASTR_NOTIFICATION.CANT_DOWNLOAD_FILE'))
      .subscribe(bytes => DownloadHelper.downloadFile(bytes, name));
  }

  protected fetchFile(): Observable<Blob> {
    const { id, uuid } = this.file();
    return uuid ? this.api.downloadChatSingle(uuid) : this.api.downloadSingle(id);
  }

  private downloadName() {
    const { name, extension } = this.file();
    return FileExtensionHelper.ensureFileNameContainsExtension(name, extension);
  }
}
