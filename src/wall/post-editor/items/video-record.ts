import { VideoStatus } from '~/core/enums/chat';
import { FileUrlHelper } from '~/core/helpers/file-url.helper';
import type { FileEntry } from '~/files/data/file-entry';
import type { VideoInsertItem } from '~/shared/editor/commands/insert-items';

export type VideoState = Pick<FileEntry, 'videoStatus' | 'videoSource' | 'posterSource'>;

/** Of a video without a version to play there is the uploaded file. An unknown state may just as well be a good one. */
export function toVideo(id: number, state: VideoState | null): VideoInsertItem {
  if (state?.videoStatus === VideoStatus.NotFound) {
    return { src: FileUrlHelper.getDownloadUrl(id), poster: FileUrlHelper.getDownloadUrl(0) };
  }
  return {
    src: state?.videoSource || FileUrlHelper.getPreviewVideoUrl(id),
    poster: state?.posterSource || FileUrlHelper.getPreviewVideoThumbUrl(id),
  };
}
