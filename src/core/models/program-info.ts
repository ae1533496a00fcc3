import { BaseEntity } from './base-entity';
import type { Group } from './group';
import type { ProgramUser } from './program-user';

export class ProgramInfo extends BaseEntity {
  name!: string;
  logo?: string;
  ownerId!: number;
  isAdmin!: boolean;
  isTermsAndConditionsEnabled!: boolean;
  isTermsAndConditionsAccepted!: boolean;
  termsAndConditions?: string;
  groups?: Group[];
  members?: ProgramUser[];

  constructor(record?: Partial<ProgramInfo>) {
    super(record);
  }
}
