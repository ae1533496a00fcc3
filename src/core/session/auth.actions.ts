import type { NamedEntity } from '~/core/models/named-entity';

export class LoadProgramRoles {
  static readonly type = '[Auth] Load program roles';
}

export class ReloadProgramRoles {
  static readonly type = '[Auth] Reload program roles';
}

export class AddedProgramRole {
  static readonly type = '[Auth] Added program role';
  constructor(readonly role: NamedEntity) {}
}

export class RemoveProgramRole {
  static readonly type = '[Auth] Remove program role';
  constructor(readonly roleId: number) {}
}

export class UpdateProgramRoleName {
  static readonly type = '[Auth] Update program role name';
  constructor(readonly role: NamedEntity) {}
}
