import type { FileKind } from '~/core/enums/files';

export interface ImageInsertItem {
  src: string;
  title?: string;
  alt?: string;
}

export interface VideoInsertItem {
  /** Whether `src` is the address of a video service's player instead of a video file. */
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
  /** Start and end of the old link in the document, if the user is editing a link. */
  from?: number | null;
  to?: number | null;
}

export interface FileInsertItem {
  href: string;
  name: string;
  fileMimeType: string;
  /** Whether the file is inserted as a card instead of a link. The fields below are only needed for cards. */
  isFileExt?: boolean;
  id?: number;
  extension?: string;
  fileType?: FileKind;
  /** Audio and PDF files: the icon's name in the icon font. Other files: a CSS class for the icon. */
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
