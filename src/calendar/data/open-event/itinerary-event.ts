import { NamedEntity } from '~/core/models/named-entity';

/** A sub-event in an event's schedule. */
export class ItineraryEvent extends NamedEntity {
  /** Unix seconds. */
  startTime!: number;
  endTime!: number;
  isAllDay!: boolean;
  location?: string;
  notes?: string;
  /** The reader is among its people. */
  isAssigned?: boolean;
  /** A new one that only its owner will see. */
  isForNobody?: boolean;

  constructor(record?: Partial<ItineraryEvent>) {
    super(record);
  }
}
