import type { RoleProgram } from '~/admin/roles/data/role-program';
import type { RoleProgramAccess } from '~/admin/roles/data/role-program-access';

export interface RoleTemplateAccess extends RoleProgramAccess {
  roleTemplateId: number;
}

/** A template's role as the server takes it. */
export interface RoleTemplate extends RoleProgram {
  templateId: number;
  accesses: RoleTemplateAccess[];
}

export function toRoleTemplate(role: RoleProgram, templateId: number): RoleTemplate {
  return { ...role, templateId, accesses: role.accesses.map(access => ({ ...access, roleTemplateId: role.id })) };
}
