import { BaseModel } from '~/core/models/base-model';

/** Somebody who holds a role. */
export class RoleUser extends BaseModel {
  personId!: number;
  firstName!: string;
  lastName!: string;
  photo?: string;

  constructor(record?: Partial<RoleUser>) {
    super(record);
  }
}
