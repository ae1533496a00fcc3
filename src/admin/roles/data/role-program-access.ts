import type { PermissionSection } from '~/core/enums/access';
import { BaseModel } from '~/core/models/base-model';

/** A role's right for one section, as the server keeps it. */
export class RoleProgramAccess extends BaseModel {
  /** Absent until the server has stored the record. */
  id?: number;
  /** 0 while the role is new. */
  roleProgramId!: number;
  feature!: PermissionSection;
  /** Sum of `AccessFlag` bits. */
  access!: number;

  constructor(record?: Partial<RoleProgramAccess>) {
    super(record);
  }
}
