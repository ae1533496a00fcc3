import { InjectionToken, inject } from '@angular/core';
import { FILE_TRANSFER_PLUGIN } from '../plugins/plugin-tokens';
import type { FileTransferPlugin } from '../plugins/shell-plugins';

type Download = () => Promise<unknown>;

const refusedStorage = 'OS-PLUG-FLTR-0006';

/**
 * The downloads of one run. The first one makes the phone ask the person for the storage permission; the others
 * wait for the answer instead of asking again.
 */
export class KeptFileDownloads {
  private readonly running = new Map<string, Promise<unknown>>();
  /** The permission is no longer in question. */
  private hasFirstResult = false;
  private firstAsk?: Promise<void>;
  private refusal?: unknown;

  constructor(private readonly transfer: FileTransferPlugin) {}

  /** One download a path: whoever asks for the same file gets that download's result. */
  run(path: string, download: Download) {
    const running = this.running.get(path) ?? this.whenPermitted(download).finally(() => this.running.delete(path));
    this.running.set(path, running);
    return running;
  }

  private async whenPermitted(download: Download): Promise<unknown> {
    if (this.refusal) await this.askAgain(this.refusal);
    if (this.hasFirstResult) return download();
    if (!this.firstAsk) return this.runFirst(download);
    await this.firstAsk;
    if (this.refusal) throw this.refusal;
    return this.whenPermitted(download);
  }

  private runFirst(download: Download) {
    const first = download();
    const settle = (failure?: { code?: string }) => {
      this.refusal = failure?.code === refusedStorage ? failure : undefined;
      this.hasFirstResult = !this.refusal;
      this.firstAsk = undefined;
    };
    this.firstAsk = first.then(() => settle(), settle);
    return first;
  }

  /** The person may have granted the permission in the phone's settings. */
  private async askAgain(refusal: unknown) {
    const permissions = await this.transfer.checkPermissions().catch(() => null);
    if (permissions?.publicStorage !== 'granted') throw refusal;
    this.refusal = undefined;
    this.hasFirstResult = true;
  }
}

export const KEPT_FILE_DOWNLOADS = new InjectionToken('kept-file-downloads', {
  providedIn: 'root',
  factory: () => new KeptFileDownloads(inject(FILE_TRANSFER_PLUGIN)),
});
