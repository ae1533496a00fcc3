import { AssigneeRowKind } from '~/core/enums/people';
import type { MemberTileModel } from '~/core/models/member-tile-model';
import type { GroupTile } from './group-tile';

/** One line of an assign sheet. */
export type AssignPopupRow = ToolRow | TileRow;

export interface ToolRow {
  type: AssigneeRowKind.Search | AssigneeRowKind.Filter | AssigneeRowKind.Chips | AssigneeRowKind.Select;
}

export type TileRow = LabelRow | GroupsRow | MembersRow;

export interface LabelRow {
  type: AssigneeRowKind.GroupLabel | AssigneeRowKind.MemberLabel;
  /** Whether the lines below it show. */
  expanded: boolean;
}

export interface GroupsRow {
  type: AssigneeRowKind.Groups;
  rowModels: readonly GroupTile[];
}

export interface MembersRow {
  type: AssigneeRowKind.Members;
  rowModels: readonly MemberTileModel[];
}

const toolRows = new Set([
  AssigneeRowKind.Search,
  AssigneeRowKind.Filter,
  AssigneeRowKind.Chips,
  AssigneeRowKind.Select,
]);

export function isToolRow(row: AssignPopupRow): row is ToolRow {
  return toolRows.has(row.type);
}

export function isTileRow(row: AssignPopupRow): row is TileRow {
  return !isToolRow(row);
}
