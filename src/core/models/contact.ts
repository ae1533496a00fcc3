import { PersonNameHelper } from '~/core/helpers/person-name.helper';
import { BaseTimedEntity } from './base-timed-entity';

export class Contact extends BaseTimedEntity {
  firstName?: string;
  lastName?: string;
  photo?: string;
  programIds?: number[];
  phoneNumber?: string;
  email?: string;
  isPermanentlyDeleted?: boolean;

  name: string;
  initials: string;
  firstLetter: string;
  /** Whether the contact belongs to at least one team. */
  isActive: boolean;

  constructor(record?: Partial<Contact>) {
    super(record);
    this.name = `${this.firstName ?? ''} ${this.lastName ?? ''}`.trim();
    this.initials = PersonNameHelper.getInitials(this);
    this.firstLetter = [...this.initials][0]?.toUpperCase() ?? '';
    this.isActive = !!this.programIds?.length;
  }
}
