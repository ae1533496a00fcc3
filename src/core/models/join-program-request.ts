import { BaseEntity } from './base-entity';

export class JoinProgramRequest extends BaseEntity {
  programId!: number;
  programName!: string;
  programLogo?: string;
  personId!: number;
  personName?: string;
  personEmail?: string;
  personPhone?: string;
  firstName!: string;
  lastName!: string;
  roleProgramId!: number;
  roleName!: string;

  constructor(record?: Partial<JoinProgramRequest>) {
    super(record);
  }
}
