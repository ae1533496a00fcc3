import { BaseModel } from '~/core/models/base-model';

/** A user who has a role. */
export class RoleUser extends BaseModel {
  personId!: number;
  firstName!: string;
  lastName!: string;
  photo?: string;

  constructor(record?: Partial<RoleUser>) {
    super(record);
  }
}
