import { Pipe, type PipeTransform } from '@angular/core';
import { FileKind } from '~/core/enums/files';

export interface FileWithIcon {
  fileType?: FileKind;
  /** Extension with the leading dot, such as ".pdf". */
  fileExtension?: string | null;
}

const extensions: Record<string, string[]> = {
  description: ['txt'],
  slideshow: ['avi', 'mkv', 'mov', 'mp4', 'webm', '3gpp'],
  music_video: ['flac', 'mp3', 'wav', 'wma'],
  unarchive: ['7z', 'rar', 'tar', 'zip'],
  android: ['apk'],
  phone_iphone: ['ipa'],
};
const icons = new Map(Object.entries(extensions).flatMap(([icon, names]) => names.map(name => [name, icon])));

/** Returns the name of the icon for a file in a list. */
@Pipe({ name: 'fileIcon' })
export class FileIconPipe implements PipeTransform {
  transform(file: FileWithIcon | null | undefined): string {
    if (file?.fileType === FileKind.Directory) return 'folder';
    const extension = file?.fileType ? file.fileExtension?.toLowerCase().split('.')[1] : undefined;
    return icons.get(extension ?? '') ?? 'insert_drive_file';
  }
}
