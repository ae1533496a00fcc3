import { forkJoin, map, switchMap } from 'rxjs';
import type { BaseRolesApiService } from './base-roles-api.service';
import type { FeatureRecord } from './feature-record';
import { RoleAccessHelper } from './role-access.helper';
import type { RoleFeatureGroup } from './role-matrix';
import { RoleProgram } from './role-program';
import type { RoleProgramAccess } from './role-program-access';
import { changedFields } from '~/core/store/changed-fields';
import type { FormRecord } from '~/core/store/form-record';

export interface EditedRole {
  roleTemplateId: number | null;
  role: RoleProgram;
  roleForm: FormRecord<{ name: string | null }>;
  roleAccesses: RoleFeatureGroup[];
  /** As they were before they were edited. Those of a new role are all new. */
  storedAccesses?: RoleProgramAccess[];
  feature: FeatureRecord | null;
}

/** Saves the changed name and ticks over what the server holds by now. */
export function saveRole(api: BaseRolesApiService, edited: EditedRole, id: number) {
  return forkJoin([api.get(id), api.getListAccess(id)]).pipe(
    map(latest => roleToSave(edited, ...latest)),
    switchMap(role => api.updateRole(role, edited.roleTemplateId!).pipe(map(() => role))),
  );
}

function roleToSave(edited: EditedRole, latest: RoleProgram, latestAccesses: RoleProgramAccess[] | null) {
  const { role, roleForm, roleAccesses, storedAccesses, feature } = edited;
  const { id, programId } = latest;
  const rowsOf = (matrix: RoleFeatureGroup[]) => RoleAccessHelper.convertModel(matrix, id);
  const [before, now] = [storedAccesses ?? latestAccesses, latestAccesses].map(records =>
    rowsOf(RoleAccessHelper.updateAccess(records, feature)),
  );
  const accesses = rowsOf(roleAccesses).map(({ access }, place) =>
    access === before[place].access ? now[place] : { ...now[place], access },
  );
  const { name = latest.name } = changedFields(roleForm.model, role);
  return new RoleProgram({ id, programId, name: name ?? '', accesses });
}
