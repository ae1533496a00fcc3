import type { GroupKind } from '~/core/enums/people';
import { NamedEntity } from './named-entity';

export class Group extends NamedEntity {
  personIds!: number[];
  programId!: number;
  groupType!: GroupKind;
  roleName?: string;

  constructor(record?: Partial<Group>) {
    super(record);
  }
}
