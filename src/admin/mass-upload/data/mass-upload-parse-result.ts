import type { MassUploadEntryField } from './mass-upload.enums';
import { BaseModel } from '~/core/models/base-model';

/** A column of the sheet. */
export interface MassUploadHeader {
  index: number;
  key: MassUploadEntryField;
}

/** A cell. Index and field are its column's. */
export interface MassUploadEntryValue {
  index: number;
  entryField: MassUploadEntryField;
  entryFieldValue?: string | null;
}

/** A row of the sheet; that of the titles too. */
export interface MassUploadEntry {
  fields?: MassUploadEntryValue[] | null;
}

export class MassUploadParseResult extends BaseModel {
  headers?: MassUploadHeader[];
  entries?: MassUploadEntry[];
}
