import {
  AccessLevelType as Box,
  AccessSectionKind as Row,
  type RoleFeatureGroup,
  type RoleFeaturePermission,
  type RolePermissionLevel,
  isAllTicked,
} from './role-matrix';

/** Flips a box and lets the others of its block follow. Box, block and row serve only as keys. */
export function toggleAccessCheckbox(
  check: Pick<RolePermissionLevel, 'type'>,
  item: Pick<RoleFeatureGroup, 'type'>,
  access: Pick<RoleFeaturePermission, 'feature'>,
) {
  return (matrix: readonly RoleFeatureGroup[]) =>
    matrix.map(block => (block.type === item.type ? toggleIn(block, access.feature, check.type) : block));
}

function toggleIn(block: RoleFeatureGroup, feature: RoleFeaturePermission['feature'], type: Box): RoleFeatureGroup {
  const rows = structuredClone(block.featuresPermissions);
  const row = rows.find(row => row.feature === feature);
  const toggled = row && boxOf(row, type);
  if (!row || !toggled) return block;

  const [moduleRow] = rows;
  toggled.selected = !toggled.selected;
  if (row === moduleRow) rows.forEach(row => follow(row, toggled));
  if (row.section === Row.ViewAssignedOnly && toggled.selected) deselectView(moduleRow);
  if (!isAllTicked(rows)) boxOf(moduleRow, Box.AllFull)!.selected = false;
  return { ...block, featuresPermissions: rows };
}

function follow(row: RoleFeaturePermission, toggled: RolePermissionLevel) {
  for (const box of row.permissionLevels) {
    if (drives(toggled.type, box.type, row.section)) deselectViewAssigned(box, toggled, row);
  }
}

function drives(moduleBox: Box, box: Box, row: Row) {
  return (
    moduleBox === Box.AllFull ||
    moduleBox === box ||
    (moduleBox === Box.CreateEdit && box === Box.Edit) ||
    canViewProgress(moduleBox, row)
  );
}

function canViewProgress(moduleBox: Box, row: Row) {
  return moduleBox === Box.View && row === Row.ViewProgress;
}

/** A box takes the toggled one's value, except that whoever may view everything is not held to what is assigned. */
function deselectViewAssigned(box: RolePermissionLevel, { selected }: RolePermissionLevel, row: RoleFeaturePermission) {
  box.selected = row.section === Row.ViewAssignedOnly ? box.selected && !selected : selected;
}

function deselectView(moduleRow: RoleFeaturePermission) {
  boxOf(moduleRow, Box.View)!.selected = false;
}

function boxOf(row: RoleFeaturePermission, type: Box) {
  return row.permissionLevels.find(box => box.type === type);
}
