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
  const toggled = row?.permissionLevels.find(box => box.type === type);
  if (!row || !toggled) return block;

  const [moduleRow] = rows;
  toggled.selected = !toggled.selected;
  if (row === moduleRow) rows.forEach(row => follow(row, toggled));
  if (row.section === Row.ViewAssignedOnly && toggled.selected) clear(moduleRow, Box.View);
  if (!isAllTicked(rows)) clear(moduleRow, Box.AllFull);
  return { ...block, featuresPermissions: rows };
}

/** Whoever may view everything is not held to what is assigned. */
function follow(row: RoleFeaturePermission, { type, selected }: RolePermissionLevel) {
  for (const box of row.permissionLevels.filter(box => drives(type, box.type, row.section))) {
    box.selected = row.section === Row.ViewAssignedOnly ? box.selected && !selected : selected;
  }
}

function drives(moduleBox: Box, box: Box, row: Row) {
  return (
    moduleBox === Box.AllFull ||
    moduleBox === box ||
    (moduleBox === Box.CreateEdit && box === Box.Edit) ||
    (moduleBox === Box.View && row === Row.ViewProgress)
  );
}

function clear(row: RoleFeaturePermission, type: Box) {
  row.permissionLevels.find(box => box.type === type)!.selected = false;
}
