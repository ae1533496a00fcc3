import { inject } from '@angular/core';
import { select } from '@ngxs/store';
import { FileKind } from '~/core/enums/files';
import { MediaDataService } from '~/core/images/media-data.service';
import { PlatformState } from '~/core/layout/platform.state';
import { FileFormatsHelper } from '~/files/data/file-formats.helper';
import { CombineAction } from '~/files/data/files.enums';
import { injectEntryPickerOpener } from '~/files/picker/data/inject-entry-picker-opener';
import type { SelectEntriesSheetData } from '~/files/picker/data/select-entries-sheet-data';

/** Returns functions that open the file picker, each one for another purpose. */
export function injectFilePickerOpeners() {
  const openPicker = injectEntryPickerOpener();
  const isMobile = select(PlatformState.isMobile);
  const secondaryLabel = inject(MediaDataService).isTouchDevice ? '' : 'Combine';

  const createPickerOpener = (titleLabel: string, types: FileKind[], more?: SelectEntriesSheetData) => () => {
    const uploadAccept = FileFormatsHelper.getUploadAccept(types);
    return openPicker({ titleLabel, types, uploadAccept, uploadLabel: 'Upload', isMobile: isMobile(), ...more });
  };
  return {
    files: createPickerOpener('Add files', FileFormatsHelper.documentTypes, { canMultiSelect: true }),
    images: createPickerOpener('Add images', [FileKind.Image], {
      canMultiSelect: true,
      secondaryLabel,
      secondaryAction: CombineAction.Combine,
    }),
    videos: createPickerOpener('Add videos', [FileKind.Video], { canMultiSelect: true, showYouTubeUpload: true }),
    slides: createPickerOpener('Import slides', [FileKind.Pdf]),
    answer: createPickerOpener('Answer with a photo', [FileKind.Image]),
  };
}
