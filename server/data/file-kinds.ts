import { MediaType } from '../../src/core/enums/chat';
import { FileKind } from '../../src/core/enums/files';

const kinds: [RegExp, FileKind, MediaType][] = [
  [/^image\//, FileKind.Image, MediaType.Image],
  [/^video\//, FileKind.Video, MediaType.Video],
  [/^audio\//, FileKind.Audio, MediaType.Audio],
  [/pdf$/, FileKind.Pdf, MediaType.Pdf],
  [/^text\/plain/, FileKind.Document, MediaType.Text],
  [/word|rtf/, FileKind.Document, MediaType.Word],
  [/sheet|excel/, FileKind.Spreadsheet, MediaType.Excel],
  [/presentation|powerpoint/, FileKind.Presentation, MediaType.Powerpoint],
  [/visio/, FileKind.Diagram, MediaType.Diagram],
];

export function getFileTypes(mimeType: string) {
  const kind = kinds.find(([pattern]) => pattern.test(mimeType));
  if (!kind) return { fileType: FileKind.Other, mediaType: MediaType.Doc };
  const [, fileType, mediaType] = kind;
  return { fileType, mediaType };
}
