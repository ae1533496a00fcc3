import { NamedEntity } from './named-entity';

export class ProgramUser extends NamedEntity {
  firstName!: string;
  lastName!: string;
  email?: string;
  photo?: string;
  roleId!: number;

  constructor(record?: Partial<ProgramUser>) {
    super(record);
  }
}
