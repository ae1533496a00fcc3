import { NamedEntity } from '~/core/models/named-entity';

/** A pattern from which a team is made. */
export class TemplateListItem extends NamedEntity {
  isDefault!: boolean;
  /** A private one: no new team is made from it. */
  isFaded!: boolean;

  constructor(record?: Partial<TemplateListItem>) {
    super(record);
  }
}
