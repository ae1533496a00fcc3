import { Person } from './person';

export class PersonDetails extends Person {
  activeUser?: boolean;
  locked?: boolean;
  unlocked?: boolean;
  hasVideoAccess?: boolean;
  hasNoVideoAccess?: boolean;
  fullName?: string | null;
  initials?: string;
  coppaAgreementTime?: string | null;

  constructor(record?: Partial<PersonDetails>) {
    super(record);
    if (!record) return;
    this.unlocked = !this.locked;
    this.hasNoVideoAccess = !this.hasVideoAccess;
    this.fullName = this.firstName && this.lastName ? `${this.firstName} ${this.lastName}` : null;
  }
}
