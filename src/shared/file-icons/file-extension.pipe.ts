import { Pipe, type PipeTransform } from '@angular/core';

/** What stands after the last dot of a name. */
@Pipe({ name: 'fileExtension' })
export class FileExtensionPipe implements PipeTransform {
  transform(name: string | null | undefined): string | null {
    return name?.includes('.') ? name.slice(name.lastIndexOf('.') + 1) : null;
  }
}
