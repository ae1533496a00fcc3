import { NamedEntity } from '~/core/models/named-entity';

/** A role of the team, and how people get into it by the join code. */
export class RoleProgramApproval extends NamedEntity {
  /** They wait until somebody has approved them. */
  isApproval!: boolean;

  constructor(record?: Partial<RoleProgramApproval>) {
    super(record);
  }
}
