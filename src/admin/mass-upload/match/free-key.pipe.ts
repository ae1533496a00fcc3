import { Pipe, type PipeTransform } from '@angular/core';
import { MassUploadEntryField } from '../data/mass-upload.enums';
import type { NamedEntity } from '~/core/models/named-entity';

/** Returns the fields that the user can choose for a column: those that aren't matched to another column. */
@Pipe({ name: 'freeKey' })
export class FreeKeyPipe implements PipeTransform {
  transform(options: NamedEntity[], ownKey: MassUploadEntryField, selectedKeys?: MassUploadEntryField[] | null) {
    return options.filter(
      ({ id }) => id === ownKey || id === MassUploadEntryField.ignoreColumn || !selectedKeys?.includes(id),
    );
  }
}
