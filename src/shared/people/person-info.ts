import { Person } from '~/core/models/person';

/** Somebody shown in a side panel. */
export class PersonInfo extends Person {
  /** What the person is to the one whose contact they are. */
  relationship?: string;

  constructor(record?: Partial<PersonInfo>) {
    super(record);
  }
}
