import { BaseTimedEntity } from './base-timed-entity';

export class ExternalLink extends BaseTimedEntity {
  label!: string;
  source!: string;
  isEnabled!: boolean;

  constructor(record?: Partial<ExternalLink>) {
    super(record);
  }
}
