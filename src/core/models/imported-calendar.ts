/** A calendar of an outside account, offered for import. */
export class ImportedCalendar {
  name!: string;
  googleId?: string;
  outlookId?: string;
  email!: string;
  color?: string;
  isPrimary?: boolean;

  constructor(record?: Partial<ImportedCalendar>) {
    Object.assign(this, record);
  }
}
