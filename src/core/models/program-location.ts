import { BaseTimedEntity } from './base-timed-entity';

/** Where a team plays. */
export class ProgramLocation extends BaseTimedEntity {
  programId!: number;
  name?: string;
  isActive?: boolean;
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  stateCode?: string;
  zipCode?: string;
  country?: string;
}
