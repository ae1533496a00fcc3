import type { MassUploadEntryField } from './mass-upload.enums';
import { BaseModel } from '~/core/models/base-model';

/** A column of the spreadsheet. */
export interface MassUploadHeader {
  index: number;
  key: MassUploadEntryField;
}

/**
 * A cell of the spreadsheet. `index` is the index of its column, and `entryField` is the field that this column is
 * matched to, such as the first name.
 */
export interface MassUploadEntryValue {
  index: number;
  entryField: MassUploadEntryField;
  entryFieldValue?: string | null;
}

/** A row of the spreadsheet. The first row is included even if it contains the column headings. */
export interface MassUploadEntry {
  fields?: MassUploadEntryValue[] | null;
}

export class MassUploadParseResult extends BaseModel {
  headers?: MassUploadHeader[];
  entries?: MassUploadEntry[];
}
