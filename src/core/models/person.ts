import dayjs, { type Dayjs } from '~/core/helpers/dayjs';
import { BaseEntity } from './base-entity';
import { TeamPerson } from './team-person';

export class Person extends BaseEntity {
  userName?: string;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  email?: string;
  mobile?: string;
  phoneNumber?: string;
  photo?: string;
  /** HTML. */
  notes?: string;
  dateOfBirth?: Dayjs | null;
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  stateProvidence?: string;
  zipCode?: string;
  country?: string;
  teamPerson?: TeamPerson;

  constructor(record?: Partial<Person>) {
    super(record);
    if (record?.teamPerson) this.teamPerson = new TeamPerson(record.teamPerson);
    if (record?.dateOfBirth) this.dateOfBirth = dayjs(record.dateOfBirth);
  }
}
