import { NamedEntity } from './named-entity';

/** Somebody found by their e-mail. */
export class ExistingUser extends NamedEntity {
  firstName?: string;
  middleName?: string;
  lastName?: string;
  mobile?: string;
  photo?: string;
  /** Empty without an account. */
  identityUserId?: string;

  constructor(record?: Partial<ExistingUser>) {
    super(record);
  }
}
