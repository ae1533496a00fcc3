import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import { AttachedFile } from '~/core/models/attached-file';
import { FileApiService } from '~/files/data/file-api.service';
import { storedPath } from '~/files/data/stored-path';

/** Stores the pictures that people make for a quiz or take for it. */
@Injectable({ providedIn: 'root' })
export class PictureUploadService {
  private readonly api = inject(FileApiService);

  /** Answers with the stored picture's path. */
  upload(file: Blob) {
    const record = new AttachedFile({ file, fileExtension: 'png', name: 'QuizImage.png', isSystem: true });
    return this.api.upload(record, 'QuizMedia/UploadImage').pipe(map(storedPath));
  }
}
