import type { FileKind } from '~/core/enums/files';
import type { FileEntry } from '~/files/data/file-entry';
import type { CombineAction } from '~/files/data/files.enums';
import type { VideoEmbed } from '~/shared/video-links/video-embed';

/** Its labels come translated. */
export interface SelectEntriesSheetData {
  titleLabel?: string;
  uploadLabel?: string;
  /** The kinds that are listed; of several, the person can leave some out. */
  types?: FileKind[];
  uploadAccept?: string;
  canMultiSelect?: boolean;
  isMobile?: boolean;
  /** Adds a button that works on two files or more. */
  secondaryLabel?: string;
  secondaryAction?: CombineAction;
  /** Adds the tab for a link to a video. */
  showYouTubeUpload?: boolean;
}

export interface SelectEntriesSheetResult {
  action: CombineAction;
  /** In the order of the list. */
  files: FileEntry[];
}

export type SelectEntriesAnswer = SelectEntriesSheetResult | VideoEmbed;
