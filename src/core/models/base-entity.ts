import { BaseModel } from './base-model';

export class BaseEntity extends BaseModel {
  id!: number;
}
