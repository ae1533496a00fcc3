import type { FileKind } from '~/core/enums/files';
import { Assign } from './assign';
import { BaseModel } from './base-model';

export class LibraryFileSharing extends BaseModel {
  id!: number;
  fileName!: string;
  fileType!: FileKind;
  ownerId!: number;
  editAccess!: Assign;
  viewAccess!: Assign;

  constructor(record?: Partial<LibraryFileSharing>) {
    super({ ...record, editAccess: new Assign(record?.editAccess), viewAccess: new Assign(record?.viewAccess) });
  }
}
