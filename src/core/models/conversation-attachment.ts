import type { FileKind } from '~/core/enums/files';
import { BaseTimedEntity } from './base-timed-entity';

export class ConversationAttachment extends BaseTimedEntity {
  name!: string;
  fileExtension?: string;
  fileMimeType?: string;
  source!: string;
  fileType!: FileKind;
  fileSize!: number;

  constructor(record?: Partial<ConversationAttachment>) {
    super(record);
  }
}
