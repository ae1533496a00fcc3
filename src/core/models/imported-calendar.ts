export class ImportedCalendar {
  googleId?: string;
  outlookId?: string;
  email!: string;
  color?: string;
  isPrimary?: boolean;
  isSelected?: boolean;

  constructor(record?: Partial<ImportedCalendar>) {
    Object.assign(this, record);
  }
}
