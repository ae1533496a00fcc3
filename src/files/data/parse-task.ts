import type { ParseTaskStatus } from './files.enums';
import { BaseModel } from '~/core/models/base-model';

/** The server's conversion of a document into slides. */
export class ParseTask extends BaseModel {
  id!: number;
  taskStatus!: ParseTaskStatus;

  constructor(record?: Partial<ParseTask>) {
    super(record);
  }
}
