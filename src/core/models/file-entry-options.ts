import { FileEntryOption } from './file-entry-option';

/** What can be done with an entry, or on a page of them; nothing, unless it is given. */
export class FileEntryOptions {
  duplicate = new FileEntryOption();
  copyToLibrary = new FileEntryOption();
  create = new FileEntryOption();
  delete = new FileEntryOption();
  download = new FileEntryOption();
  info = new FileEntryOption();
  move = new FileEntryOption();
  rename = new FileEntryOption();
  share = new FileEntryOption();
  unshare = new FileEntryOption();
  redirectToMessage = new FileEntryOption();

  constructor(record?: Partial<FileEntryOptions>) {
    Object.assign(this, record);
  }

  /** `FileEntryOptions.allowing('move', 'delete')` */
  static allowing(...operations: (keyof FileEntryOptions)[]) {
    const option = new FileEntryOption({ available: true });
    return new FileEntryOptions(Object.fromEntries(operations.map(operation => [operation, option])));
  }
}
