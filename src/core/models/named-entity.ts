import { BaseModel } from './base-model';

export class NamedEntity extends BaseModel {
  id!: number;
  name!: string;

  constructor(record?: Partial<NamedEntity>) {
    super(record);
  }
}
