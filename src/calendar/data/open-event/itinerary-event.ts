import { NamedEntity } from '~/core/models/named-entity';

/** An item of an event's schedule, for example the bus ride to a match. */
export class ItineraryEvent extends NamedEntity {
  /** Unix seconds. */
  startTime!: number;
  endTime!: number;
  isAllDay!: boolean;
  location?: string;
  notes?: string;
  /** Whether the current user is invited to this item of the schedule. */
  isAssigned?: boolean;
  /** True for a new item to which nobody is invited, so that only its owner will see it. */
  isOnlyForOwner?: boolean;

  constructor(record?: Partial<ItineraryEvent>) {
    super(record);
  }
}
