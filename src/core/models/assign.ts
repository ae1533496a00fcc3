import { BaseModel } from './base-model';

export class Assign extends BaseModel {
  groupIds!: number[];
  personIds!: number[];

  constructor(record?: Partial<Assign>) {
    super(record);
  }
}
