import { BaseTimedEntity } from './base-timed-entity';

export class JoinCode extends BaseTimedEntity {
  code!: string;
  programId!: number;
  programName!: string;
  programLogo?: string;

  constructor(record?: Partial<JoinCode>) {
    super(record);
  }
}
