import { Pipe, type PipeTransform } from '@angular/core';
import type { FileWithIcon } from '~/shared/file-icons/file-icon.pipe';

/** Kind and extension as the library writes them: an attachment's extension may come without its dot. */
@Pipe({ name: 'fileFormat' })
export class FileFormatPipe implements PipeTransform {
  transform({ fileType, fileExtension }: FileWithIcon): FileWithIcon {
    return { fileType, fileExtension: fileExtension?.replace(/^\.?/, '.') };
  }
}
