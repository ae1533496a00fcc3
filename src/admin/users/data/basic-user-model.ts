import dayjs, { type Dayjs } from '~/core/helpers/dayjs';
import { BaseModel } from '~/core/models/base-model';

/** The least that it takes to add somebody to a team. */
export class BasicUserModel extends BaseModel {
  firstName?: string | null;
  lastName?: string | null;
  email?: string | null;
  /** The role's id. */
  role?: number | null;
  dateOfBirth?: Dayjs | null;

  constructor(record?: Partial<BasicUserModel>) {
    super(record);
    if (record?.dateOfBirth) this.dateOfBirth = dayjs(record.dateOfBirth);
  }
}
