import { Pipe, type PipeTransform } from '@angular/core';
import type { UploadFileStatus } from '~/files/library/data/upload-file-status';

/** What is on its way first, what has arrived last. */
@Pipe({ name: 'uploadStatusOrder' })
export class UploadStatusOrderPipe implements PipeTransform {
  transform(rows: readonly UploadFileStatus[] | null | undefined) {
    return [...(rows ?? [])].sort((a, b) => a.status - b.status);
  }
}
