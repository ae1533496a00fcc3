import type { Observable } from 'rxjs';
import type { FeatureRecord } from './feature-record';
import type { PersonRoleChange } from './person-role-change';
import type { RoleListItem } from './role-list-item';
import type { RoleProgram } from './role-program';
import type { RoleProgramAccess } from './role-program-access';
import type { RoleUser } from './role-user';
import type { NamedEntity } from '~/core/models/named-entity';

/** What the role editor asks of the server. Team settings bind it to the team's roles, a template's page to its own. */
export abstract class BaseRolesApiService {
  abstract getList(templateId: number): Observable<RoleListItem[] | null>;
  abstract duplicateRole(copy: NamedEntity): Observable<RoleListItem>;
  abstract deleteRole(roleId: number): Observable<unknown>;
  abstract get(roleId: number): Observable<RoleProgram>;
  abstract getListAccess(roleId: number): Observable<RoleProgramAccess[] | null>;
  abstract updateRole(role: RoleProgram, templateId: number): Observable<unknown>;
  /** Gives people other roles. A template's roles have no holders, so its binding lacks this. */
  updateRoles?(changes: PersonRoleChange[]): Observable<unknown>;
  abstract createRole(role: RoleProgram, templateId: number): Observable<RoleProgram>;
  abstract getFeature(templateId: number): Observable<FeatureRecord | null>;
  abstract getAssignUsers(roleId: number): Observable<RoleUser[] | null>;
}
