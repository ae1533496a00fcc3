import { BaseTimedEntity } from './base-timed-entity';
import type { CalendarType } from '~/core/enums/calendar';

/** One of a person's calendars. */
export class Calendar extends BaseTimedEntity {
  name!: string;
  calendarType!: CalendarType;
  color!: string;
  isHidden!: boolean;
  personId!: number;
  /** The account that it was imported from, with the account's id for it. */
  email?: string;
  googleId?: string;
  outlookId?: string;
  /** Unix seconds. */
  lastImport?: number;

  constructor(record?: Partial<Calendar>) {
    super(record);
  }
}
