/** Whether an operation is offered, and whether it can be used right now. */
export class FileEntryOption {
  available = false;
  disabled = false;

  constructor(record?: Partial<FileEntryOption>) {
    Object.assign(this, record);
  }
}
