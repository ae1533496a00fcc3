import { NamedEntity } from '~/core/models/named-entity';

export class ProgramListItem extends NamedEntity {
  isActive!: boolean;

  constructor(record?: Partial<ProgramListItem>) {
    super(record);
  }
}
