import { BaseTimedEntity } from './base-timed-entity';

export class FileOperation extends BaseTimedEntity {
  guid!: string;
  operationType!: number;
  operationStatus!: number;
  result?: string;
  error?: string;
  fileId?: number;
  uuid?: string;

  constructor(record?: Partial<FileOperation>) {
    super(record);
  }
}
