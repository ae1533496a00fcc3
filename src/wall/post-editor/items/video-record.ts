import { VideoStatus } from '~/core/enums/chat';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import type { FileEntry } from '~/files/data/file-entry';
import type { VideoInsertItem } from '~/shared/editor/commands/insert-items';

export type VideoState = Pick<FileEntry, 'videoStatus' | 'videoSource' | 'posterSource'>;

/** Returns a video for the editor. Uses the uploaded file if the server has no playable version. */
export function createVideoItem(id: number, state: VideoState | null): VideoInsertItem {
  if (state?.videoStatus === VideoStatus.NotFound) {
    return { src: FileUrlHelper.getDownloadUrl(id), poster: FileUrlHelper.getDownloadUrl(0) };
  }
  return {
    src: state?.videoSource || FileUrlHelper.getPreviewVideoUrl(id),
    poster: state?.posterSource || FileUrlHelper.getPreviewVideoThumbUrl(id),
  };
}
