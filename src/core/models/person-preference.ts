import { BaseEntity } from './base-entity';

export class PersonPreference extends BaseEntity {
  category!: string;
  key!: string;
  value!: string;
  isPermanentlyDeleted?: boolean;

  constructor(record?: Partial<PersonPreference>) {
    super(record);
  }
}
