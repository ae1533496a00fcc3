import type { RelationType } from '~/core/enums/people';
import { TileModel } from './tile-model';

/** Two people who belong together. The contact is the one of the pair who doesn't own the list. */
export class Relation extends TileModel {
  personId!: number;
  relationId!: number;
  /** What the contact is to the owner. */
  relationship!: RelationType;
  isGuardian?: boolean;
  canBeGuardian?: boolean;
  isRegistered?: boolean;
  /** The contact belongs to the current team. */
  isInProgram?: boolean;
  programIds?: number[];
  email?: string;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  phoneNumber?: string;
  /** Only in requests: for whom the contact is made or changed. */
  requestOwnerId?: number;
  /** Only in requests: the contact of an update. */
  updatePersonId?: number;
  /** Only in requests: the role of somebody who is new to the team. */
  role?: number;

  constructor(record?: Partial<Relation>) {
    super(record);
  }
}
