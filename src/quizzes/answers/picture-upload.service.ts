import { Injectable, inject } from '@angular/core';
import { map, switchMap } from 'rxjs';
import { ErrorHandlingApiService } from '~/core/api/error-handling-api.service';
import { into } from '~/core/api/mapper';
import { AttachedFile } from '~/core/models/attached-file';
import { FileOperation } from '~/core/models/file-operation';
import { OpenTeam } from '~/core/session/open-team';
import { storedPath } from '~/files/data/stored-path';

/** Stores the pictures that people make for a quiz or take for it. */
@Injectable({ providedIn: 'root' })
export class PictureUploadService extends ErrorHandlingApiService {
  private readonly openTeam = inject(OpenTeam);

  /** Answers with the stored picture's path. */
  upload(file: Blob) {
    const record = new AttachedFile({ file, fileExtension: 'png', name: 'QuizImage.png', isSystem: true });
    return this.openTeam.whenAgreed().pipe(
      switchMap(() =>
        this.httpPostFile<FileOperation | null>('QuizMedia/UploadImage', record, file, into(FileOperation)),
      ),
      map(storedPath),
    );
  }
}
