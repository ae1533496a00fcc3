import { NamedEntity } from './named-entity';

export class UserProfileProgram extends NamedEntity {
  logo?: string;
  isOwner!: boolean;
  userRole!: string;

  constructor(record?: Partial<UserProfileProgram>) {
    super(record);
  }
}
