import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { ConversationAttachment } from '~/core/models/conversation-attachment';
import { FileEntryOptions } from '~/core/models/file-entry-options';

/** A row of a conversation's list of attachments. */
export class ChatAttachmentEntry extends ConversationAttachment {
  readonly personName: string;
  readonly options: FileEntryOptions;

  constructor(record?: Partial<ConversationAttachment>) {
    super(record);
    // Add the dot that some records lack, so that the file extension has the same form as in the file library.
    this.fileExtension = this.fileExtension?.replace(/^\.?/, '.');
    this.personName = PersonNameHelper.getFullname({ firstName: this.personFirstName, lastName: this.personLastName });
    this.options = FileEntryOptions.allowOnly('info', 'download', 'copyToLibrary', 'redirectToMessage');
  }
}
