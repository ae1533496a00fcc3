import { FileKind } from '~/core/enums/files';

export interface FileFilterItem {
  /** Null for a divider. */
  fileType: FileKind | null;
  name: string;
  isSelected: boolean;
}

export type ChosenFilterItem = FileFilterItem & { fileType: FileKind };

const divider = { fileType: null, label: '' };
const fullMenu = [
  { fileType: FileKind.Document, label: 'FM.FILTER.DOCUMENTS' },
  { fileType: FileKind.Spreadsheet, label: 'FM.FILTER.SPREADSHEETS' },
  { fileType: FileKind.Presentation, label: 'FM.FILTER.PRESENTATIONS' },
  divider,
  { fileType: FileKind.Pdf, label: 'FM.FILTER.PDF' },
  { fileType: FileKind.Other, label: 'FM.FILTER.OTHER' },
  divider,
  { fileType: FileKind.Image, label: 'FM.FILTER.IMAGES' },
  { fileType: FileKind.Video, label: 'FM.FILTER.VIDEOS' },
  { fileType: FileKind.Audio, label: 'FM.FILTER.AUDIO' },
];

/** Returns the menu items for filtering by these kinds of files, or by all kinds if the argument is omitted. */
export function getFilterMenuItems(offeredKinds?: readonly FileKind[] | null) {
  if (offeredKinds === undefined) return fullMenu;
  // Leaves out the first and the last item if they are dividers.
  return fullMenu
    .filter(({ fileType }) => fileType === null || offeredKinds?.includes(fileType))
    .filter((item, index, { length }) => item !== divider || (index > 0 && index < length - 1));
}
