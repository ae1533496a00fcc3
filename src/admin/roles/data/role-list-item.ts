import { NamedEntity } from '~/core/models/named-entity';

export class RoleListItem extends NamedEntity {
  /** How many people hold the role. */
  count?: number | null;

  constructor(record?: Partial<RoleListItem>) {
    super(record);
  }
}
