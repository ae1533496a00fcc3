import { BaseEntity } from './base-entity';

export class TimeZone extends BaseEntity {
  name!: string;
  /** Seconds east of UTC. */
  offset!: number;
  country?: string;
  /** Recurrence rules of the yearly changes. */
  dayLightTime?: string | null;
  standartTime?: string | null;

  constructor(record?: Partial<TimeZone>) {
    super(record);
  }
}
