import { FileKind } from '~/core/enums/files';
import { LightboxButtonType } from '~/files/data/files.enums';
import type { LightboxFile } from '~/files/data/lightbox-file';

export type ViewKind = 'image' | 'gif' | 'video' | 'audio' | 'text' | 'pdf';

export interface Device {
  isNativeIos: boolean;
  isIosDevice: boolean;
  isTouchDevice: boolean;
}

const { AddZoom, Close, Download, FitScreen, Fullscreen, Print, RemoveZoom, RotateLeft, RotateRight, Save, Separator } =
  LightboxButtonType;
const { Audio, Diagram, Document, Gif, Image, Pdf, Presentation, Spreadsheet, Video } = FileKind;

const keptByPhones = [Video, Image];
const keptElsewhere = [...keptByPhones, Audio, Pdf, Presentation, Document, Spreadsheet, Diagram];
const viewKinds: Partial<Record<FileKind, ViewKind>> = {
  [Image]: 'image',
  [Gif]: 'gif',
  [Video]: 'video',
  [Audio]: 'audio',
};

/** Whether the arrows stop at the file. Phones leave documents and sounds to their own apps. */
export function isKept({ fileType }: LightboxFile, isNative: boolean) {
  return (isNative ? keptByPhones : keptElsewhere).includes(fileType);
}

/** Of whatever else there is, the server is asked to make a PDF. */
export function viewKindOf({ fileType, fileMimeType, extension = '' }: LightboxFile): ViewKind {
  if (fileMimeType === 'text/plain' || /^\.?txt$/i.test(extension)) return 'text';
  if (fileType === Image && fileMimeType === 'image/gif') return 'gif';
  return viewKinds[fileType] ?? 'pdf';
}

/** The library's toolbars. A text keeps its own. */
export function toolbarOf(kind: ViewKind, { isNativeIos, isIosDevice, isTouchDevice }: Device) {
  const download = isNativeIos ? [] : [Download];
  const touchList = [RemoveZoom, AddZoom, ...(isIosDevice ? [] : [Download]), Close];
  const toolbars: Record<ViewKind, LightboxButtonType[] | undefined> = {
    image: [RotateLeft, RotateRight, RemoveZoom, AddZoom, FitScreen, Separator, ...download, Save, Close],
    gif: [...download, Close],
    video: [...download, Close],
    audio: [Download, Close],
    text: undefined,
    pdf:
      isNativeIos || isTouchDevice ? touchList : [RemoveZoom, AddZoom, Fullscreen, Separator, Download, Print, Close],
  };
  return toolbars[kind];
}
