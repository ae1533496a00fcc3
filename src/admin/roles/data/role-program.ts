import type { RoleProgramAccess } from './role-program-access';
import { BaseEntity } from '~/core/models/base-entity';

export class RoleProgram extends BaseEntity {
  name!: string;
  programId!: number;
  accesses!: RoleProgramAccess[];
  /** How many people hold the role; only a new role's reply may tell. */
  count?: number | null;

  constructor(record?: Partial<RoleProgram>) {
    super(record);
  }
}
