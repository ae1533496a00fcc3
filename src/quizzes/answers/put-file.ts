import type { AnswerGroup } from '../data/forms/quiz-forms';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';

/** Into the option for which it was chosen, whatever shows by now. */
export function putFile({ controls }: AnswerGroup, content?: string, fileId?: number) {
  controls.content.setValue(content ?? null);
  controls.fileSystemEntryId.setValue(fileId);
  controls.content.markAsDirty();
}

export function putPicture(option: AnswerGroup, path: string) {
  putFile(option, path, FileUrlHelper.getFileIdFromUrl(path));
}
