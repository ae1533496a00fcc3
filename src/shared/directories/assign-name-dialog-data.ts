export class AssignNameDialogData {
  /** The present name; a new folder has none. */
  name?: string;
  title = 'Rename';
  /** What the field is called. */
  placeholder = 'Name';

  constructor(record?: Partial<AssignNameDialogData>) {
    Object.assign(this, record);
  }
}
