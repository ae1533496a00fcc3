import { BaseEntity } from '~/core/models/base-entity';

/** What holds for the whole organisation. */
export class AdminConfiguration extends BaseEntity {
  allowCreateProgram!: boolean;
  allowSelfRegister!: boolean;

  constructor(record?: Partial<AdminConfiguration>) {
    super(record);
  }
}
