import type { FileKind } from '~/core/enums/files';
import type { ViewMode } from '~/core/enums/layout';
import { SearchRequest } from '~/core/models/search-request';

/** Paging, filter and order of one conversation's attachments. */
export class AttachmentsSearchModel extends SearchRequest {
  conversationId!: number;
  displayMode!: ViewMode;
  /** Empty for all kinds. */
  fileEntryTypes!: FileKind[];
  declare sort: 'name' | 'fileType' | 'fileSize' | 'updateTime';
  declare direction: 'asc' | 'desc';

  constructor(record?: Partial<AttachmentsSearchModel>) {
    super(record);
  }
}
