import type { FileKind } from '~/core/enums/files';

export interface ImageInsertItem {
  src: string;
  title?: string;
  alt?: string;
}

export interface VideoInsertItem {
  /** A player of the video service, not a file of the library. */
  isEmbed?: boolean;
  src?: string;
  width?: string | number | null;
  height?: string | number | null;
  poster?: string;
}

export interface TextInsertItem {
  text: string;
}

export interface HyperlinkInsertItem {
  text: string;
  href: string;
  /** The positions before and after the link that is being edited. */
  from?: number | null;
  to?: number | null;
}

export interface FileInsertItem {
  href: string;
  name: string;
  fileMimeType: string;
  /** A card in place of a link. Only a card needs what follows. */
  isFileExt?: boolean;
  id?: number;
  extension?: string;
  fileType?: FileKind;
  /** For audio and PDF a name of the icon font, else a class. */
  fileIcon?: string;
  fileSize?: string;
  fileTags?: string;
  previewText?: string;
  downloadText?: string;
}

export interface QuizLinkInsertItem {
  text: string;
  href: string;
}

export type MaterialInsertItem = { isLink: true; href: string; text: string } | ({ isLink?: false } & ImageInsertItem);
