export class AssignNameDialogData {
  /** The present name; a new folder has none. */
  name?: string;
  /** That of a file, with its dot: only what stands before it is selected. */
  extension?: string;
  title = 'Rename';
  /** What the field is called. */
  placeholder = 'Name';

  constructor(record?: Partial<AssignNameDialogData>) {
    Object.assign(this, record);
  }
}
