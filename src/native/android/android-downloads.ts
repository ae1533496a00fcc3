import { Injectable, inject } from '@angular/core';
import { Downloads } from '../downloads';
import { QvFileManager } from '../plugins/qv-file-manager';

/** The phone's own side downloads and keeps the files. */
@Injectable()
export class AndroidDownloads extends Downloads {
  private readonly files = inject(QvFileManager);

  download(url: string, name?: string, mimeType?: string) {
    return this.files.download(url, name && asFileName(name), mimeType);
  }

  downloadOrOpen(url: string, name?: string, mimeType?: string) {
    return this.download(url, name, mimeType);
  }

  canSaveToGallery() {
    return false;
  }

  saveToGallery(): Promise<unknown> {
    return Promise.reject(new Error('The Android app saves no photo to the gallery'));
  }
}

/** Members choose the names of their files: none may lead out of the folder. */
function asFileName(name: string) {
  return name.replace(/[/\\\p{Cc}]/gu, '_');
}
