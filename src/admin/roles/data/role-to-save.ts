import type { FeatureRecord } from './feature-record';
import { RoleAccessHelper } from './role-access.helper';
import type { RoleFeatureGroup } from './role-matrix';
import { RoleProgram } from './role-program';
import type { RoleProgramAccess } from './role-program-access';
import { changedFields } from '~/core/store/changed-fields';
import type { FormRecord } from '~/core/store/form-record';

interface EditedRole {
  role: RoleProgram;
  roleForm: FormRecord<{ name: string | null }>;
  roleAccesses: RoleFeatureGroup[];
  storedAccesses: RoleProgramAccess[];
  feature: FeatureRecord | null;
}

/** The changed name and ticks over what the server holds by now. */
export function roleToSave(edited: EditedRole, latest: RoleProgram, latestAccesses: RoleProgramAccess[] | null) {
  const { role, roleForm, roleAccesses, storedAccesses, feature } = edited;
  const { id, programId } = latest;
  const rowsOf = (matrix: RoleFeatureGroup[]) => RoleAccessHelper.convertModel(matrix, id);
  const [before, now] = [storedAccesses, latestAccesses].map(records =>
    rowsOf(RoleAccessHelper.updateAccess(records, feature)),
  );
  const accesses = rowsOf(roleAccesses).map((row, place) => (row.access === before[place].access ? now[place] : row));
  const { name = latest.name } = changedFields(roleForm.model, role);
  return new RoleProgram({ id, programId, name: name ?? '', accesses });
}
