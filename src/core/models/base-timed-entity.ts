import { BaseEntity } from './base-entity';

export class BaseTimedEntity extends BaseEntity {
  /** Unix seconds. */
  updateTime?: number;
  indexNumber?: number;
}
