import { BaseModel } from '~/core/models/base-model';
import { JoinCode } from '~/core/models/join-code';
import type { NamedEntity } from '~/core/models/named-entity';

export type RoleProgramItem = NamedEntity;

/** What the server knows of a join code. */
export class JoinCodeResult extends BaseModel {
  joinCode?: JoinCode;
  /** The team lists the person already: an invitation is open. */
  isUserInProgram?: boolean;
  /** The roles in which one may join. */
  rolePrograms?: RoleProgramItem[];

  constructor(record?: Partial<JoinCodeResult> | null) {
    super(record);
    if (this.joinCode) this.joinCode = new JoinCode(this.joinCode);
  }
}
