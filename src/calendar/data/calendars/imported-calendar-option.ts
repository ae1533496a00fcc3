import { ImportedCalendar } from '~/core/models/imported-calendar';

export class ImportedCalendarOption extends ImportedCalendar {
  isSelected = false;

  constructor(record?: Partial<ImportedCalendarOption>) {
    super(record);
    this.isSelected = !!record?.isSelected;
  }
}
