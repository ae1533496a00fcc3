import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { FileKind } from '~/core/enums/files';
import { FileFormatsHelper } from '~/files/data/file-formats.helper';
import { injectEntryPicker } from '~/files/picker/data/inject-entry-picker';

/**
 * Gives the function that asks a quiz's author for a file. It answers with nothing when they changed their mind. The
 * caller imports `FileManagerModule`.
 */
export function injectMediaPicker() {
  const openPicker = injectEntryPicker();
  const translate = inject(TranslateService);
  return async (types: FileKind[]) => {
    const answer = await openPicker({
      types,
      uploadAccept: FileFormatsHelper.getUploadAccept(types),
      titleLabel: translate.instant('QUIZ.MEDIA_ANSWER.TITLE_LABEL'),
      uploadLabel: translate.instant('QUIZ.MEDIA_ANSWER.UPLOAD_LABEL'),
    });
    return answer && 'files' in answer ? answer.files[0] : null;
  };
}
