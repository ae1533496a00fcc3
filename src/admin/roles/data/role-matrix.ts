import type { PermissionSection } from '~/core/enums/access';

export enum AccessFlagBit {
  View = 1,
  Edit = 2,
  Create = 4,
  Delete = 8,
}

export enum AccessLevelType {
  /** Stands for no right: it only drives the other boxes of its block. */
  AllFull = 0,
  Full = 1,
  Delete = 2,
  CreateEdit = 3,
  Edit = 4,
  View = 5,
}

/** Decides how a row follows the boxes of its block's first row. */
export enum AccessSectionKind {
  Module = 1,
  FeatureSection = 2,
  Assign = 3,
  ViewProgress = 4,
  Sharing = 5,
  Grading = 6,
  ViewAssignedOnly = 7,
}

export enum RoleFeatureKind {
  Empty = 1,
  Calendar = 2,
  Chat = 3,
  ContentCreatorRemoved = 4,
  Dashboard = 5,
  PositionsBoard = 6,
  Library = 7,
  Material = 8,
  Quiz = 9,
  Roster = 10,
  KeyEvent = 11,
  PositionsBoardPosition = 13,
  Group = 14,
  Team = 15,
  Role = 16,
  TeamSettings = 100,
  PersonInfo = 101,
}

/** A check box. */
export interface RolePermissionLevel {
  type: AccessLevelType;
  /** The key of its label. */
  name: string;
  selected: boolean;
}

/** A row: the boxes of one section. */
export interface RoleFeaturePermission {
  /** Of the stored record that it was read from. */
  id?: number;
  /** The key of its heading. */
  title: string;
  section: AccessSectionKind;
  feature: PermissionSection;
  permissionLevels: RolePermissionLevel[];
}

/** A block, shown as a tab. Its first row is the module's own. */
export interface RoleFeatureGroup {
  type: RoleFeatureKind;
  name: string;
  featuresPermissions: RoleFeaturePermission[];
}

/** Whether a block gives all that it can. Seeing only what is assigned is a limit, so it doesn't count. */
export function isAllTicked(rows: readonly RoleFeaturePermission[]) {
  return rows
    .filter(({ section }) => section !== AccessSectionKind.ViewAssignedOnly)
    .flatMap(({ permissionLevels }) => permissionLevels)
    .every(({ type, selected }) => selected || type === AccessLevelType.AllFull);
}
