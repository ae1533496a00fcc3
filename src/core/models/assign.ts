import { BaseModel } from './base-model';

export class Assign extends BaseModel {
  id?: number;
  groupIds!: number[];
  personIds!: number[];

  constructor(record?: Partial<Assign>) {
    super(record);
  }
}
