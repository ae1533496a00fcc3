import type { FeatureRecord, SwitchableFeature } from './feature-record';
import {
  AccessFlagBit,
  AccessLevelType as Box,
  AccessSectionKind as Row,
  type RoleFeatureGroup,
  RoleFeatureKind,
  type RoleFeaturePermission,
  type RolePermissionLevel,
  isAllTicked,
} from './role-matrix';
import { RoleProgramAccess } from './role-program-access';
import { PermissionSection as Section } from '~/core/enums/access';
import { FeatureTitle } from '~/core/enums/features';
import { AccessFlagHelper } from '~/core/helpers/access-flag.helper';

const { View, Edit, Create, Delete } = AccessFlagBit;

/** The bits that a ticked box stands for. No row has two boxes that share one. */
const accessCount: Record<Box, number> = {
  [Box.AllFull]: 0,
  [Box.Full]: View | Edit | Create | Delete,
  [Box.Delete]: Delete,
  [Box.CreateEdit]: Create | Edit,
  [Box.Edit]: Edit,
  [Box.View]: View,
};

const box = (type: Box, name: string): RolePermissionLevel => ({ type, name, selected: false });

const row = (
  section: Row,
  feature: Section,
  title: string,
  ...boxes: RolePermissionLevel[]
): RoleFeaturePermission => ({
  section,
  feature,
  title,
  permissionLevels: boxes,
});

// Made anew for each row: one box in two rows would be ticked in both.
const allFull = () => box(Box.AllFull, 'ACCESS_LEVEL.MODULE.FULL');
const viewModule = () => box(Box.View, 'ACCESS_LEVEL.MODULE.VIEW');
const viewSection = () => box(Box.View, 'ACCESS_LEVEL.SECTION.VIEW');

const accessesModule = (feature: Section, title: string, createEdit = 'ACCESS_LEVEL.MODULE.CREATE_EDIT') =>
  row(
    Row.Module,
    feature,
    title,
    allFull(),
    box(Box.CreateEdit, createEdit),
    box(Box.Delete, 'ACCESS_LEVEL.MODULE.DELETE'),
    viewModule(),
  );

const accessesSection = (feature: Section, title: string) =>
  row(
    Row.FeatureSection,
    feature,
    title,
    box(Box.CreateEdit, 'ACCESS_LEVEL.SECTION.CREATE_EDIT'),
    box(Box.Delete, 'ACCESS_LEVEL.SECTION.DELETE'),
    viewSection(),
  );

/** A row whose one box gives every right. */
const teamMembersSection = (kind: Row, feature: Section, title: string, label: string) =>
  row(kind, feature, title, box(Box.Full, label));

const viewOnly = (kind: Row, feature: Section, title: string, label: string) =>
  row(kind, feature, title, box(Box.View, label));

interface Block extends RoleFeatureGroup {
  /** The feature that must be on for the block to be there, and that may rename it. */
  needs?: SwitchableFeature;
}

// prettier-ignore
const blocks: Block[] = [
  {
    type: RoleFeatureKind.Dashboard, name: FeatureTitle.Dashboard, needs: 'dashboard',
    featuresPermissions: [
      accessesModule(Section.DashboardModule, 'ACCESS.DASHBOARD.MODULE'),
      accessesSection(Section.DashboardCommentsSection, 'ACCESS.DASHBOARD.COMMENTS_SECTION'),
    ],
  },
  {
    type: RoleFeatureKind.Calendar, name: FeatureTitle.Calendar, needs: 'calendar',
    featuresPermissions: [
      accessesModule(Section.CalendarModule, 'ACCESS.CALENDAR.MODULE'),
      teamMembersSection(Row.Assign, Section.CalendarAssignSection,
        'ACCESS.CALENDAR.ASSIGN', 'ACCESS_LEVEL.CALENDAR_ASSIGN'),
      viewOnly(Row.FeatureSection, Section.CalendarViewKeyEventsSection,
        'ACCESS.CALENDAR.KEY_EVENTS', 'ACCESS_LEVEL.CALENDAR.VIEW_KEY_EVENTS'),
    ],
  },
  {
    type: RoleFeatureKind.Roster, name: FeatureTitle.Roster, needs: 'roster',
    featuresPermissions: [accessesModule(Section.RosterModule, 'ACCESS.DIRECTORY_MODULE', 'ACCESS_LEVEL.MODULE.EDIT')],
  },
  {
    type: RoleFeatureKind.PersonInfo, name: 'Person Info',
    featuresPermissions: [
      accessesModule(Section.PersonInfoModule, 'ACCESS.PERSON_INFO.MODULE'),
      accessesSection(Section.PersonInfoNotesSection, 'ACCESS.PERSON_INFO.NOTES_SECTION'),
      accessesSection(Section.PersonInfoContactsSection, 'ACCESS.PERSON_INFO.CONTACT_SECTION'),
    ],
  },
  {
    type: RoleFeatureKind.PositionsBoard, name: FeatureTitle.PositionsBoard, needs: 'positionsBoard',
    featuresPermissions: [
      accessesModule(Section.PositionsBoardModule, 'ACCESS.TEAMS.MODULE'),
      teamMembersSection(Row.FeatureSection, Section.PositionsBoardAssignSection,
        'ACCESS.TEAMS.ASSIGN', 'ACCESS_LEVEL.TEAMS.ASSIGN'),
      viewOnly(Row.ViewAssignedOnly, Section.PositionsBoardViewAssignedOnlySection,
        'ACCESS.TEAMS.VIEW_ASSIGNED_ONLY', 'ACCESS_LEVEL.TEAMS.VIEW_ASSIGNED_ONLY'),
    ],
  },
  {
    type: RoleFeatureKind.Quiz, name: FeatureTitle.Quiz, needs: 'quiz',
    featuresPermissions: [
      accessesModule(Section.QuizModule, 'ACCESS.QUIZ.MODULE'),
      teamMembersSection(Row.Assign, Section.QuizAssignSection, 'ACCESS.QUIZ.ASSIGN', 'ACCESS_LEVEL.QUIZ.ASSIGN'),
      teamMembersSection(Row.ViewProgress, Section.QuizViewProgressSection,
        'ACCESS.QUIZ.VIEWPROGRESS', 'ACCESS_LEVEL.QUIZ.PROGRESS'),
      teamMembersSection(Row.Sharing, Section.QuizGradingSection, 'ACCESS.QUIZ.GRADING', 'ACCESS_LEVEL.QUIZ.GRADE'),
      viewOnly(Row.ViewAssignedOnly, Section.QuizViewAssignedOnlySection,
        'ACCESS.QUIZ.VIEW_ASSIGNED_ONLY', 'ACCESS_LEVEL.QUIZ.VIEW_ASSIGNED_ONLY'),
    ],
  },
  {
    type: RoleFeatureKind.Library, name: FeatureTitle.Library,
    featuresPermissions: [
      accessesModule(Section.LibraryModule, 'ACCESS.LIBRARY.MODULE'),
      teamMembersSection(Row.Sharing, Section.LibrarySharingSection,
        'ACCESS.LIBRARY.SHARING', 'ACCESS_LEVEL.LIBRARY_SHARE'),
    ],
  },
  {
    type: RoleFeatureKind.TeamSettings, name: 'Team Setting',
    featuresPermissions: [
      accessesModule(Section.TeamSettingsModule, 'ACCESS.TEAMSETTINGS.MODULE'),
      accessesSection(Section.TeamSettingsUsersSection, 'ACCESS.TEAMSETTINGS.USERS_SECTION'),
      accessesSection(Section.TeamSettingsGroupsSection, 'ACCESS.TEAMSETTINGS.GROUPS_SECTION'),
      row(Row.FeatureSection, Section.TeamSettingsFeaturesSection, 'ACCESS.TEAMSETTINGS.FEATURE_SECTION',
        box(Box.Edit, 'ACCESS_LEVEL.SECTION.EDIT'), viewSection()),
      accessesSection(Section.TeamSettingsRolesSection, 'ACCESS.TEAMSETTINGS.ROLES_SECTION'),
    ],
  },
  {
    type: RoleFeatureKind.Chat, name: FeatureTitle.Chat, needs: 'chat',
    featuresPermissions: [
      row(Row.Module, Section.ChatModule, 'ACCESS.CHAT.MODULE', allFull(), viewModule()),
      teamMembersSection(Row.FeatureSection, Section.ChatGroupConversations,
        'ACCESS.CHAT.GROUP_CONVERSATIONS_SECTION', 'ACCESS_LEVEL.CHAT.GROUP_CONVERSATIONS'),
      viewOnly(Row.FeatureSection, Section.ChatVideoCalls,
        'ACCESS.CHAT.VIDEO_CALL_SECTION', 'ACCESS_LEVEL.CHAT.VIDEO_CALL'),
    ],
  },
];

/** Lays out every right that a role can hold, and converts between that matrix and the server's records. */
export class RoleAccessHelper {
  /** The matrix of the features that are on, with nothing ticked. */
  static getRolesFeature(features: FeatureRecord | null): RoleFeatureGroup[] {
    return blocks
      .filter(({ needs }) => !needs || features?.[`${needs}Enabled`])
      .map(({ needs, ...block }) => ({ ...block, name: getFeatureLabel(needs, features) || block.name }));
  }

  /** Of several records for one section the last holds. */
  static updateAccess(records: readonly RoleProgramAccess[] | null, features: FeatureRecord | null) {
    const bySection = new Map(records?.map(record => [record.feature, record]));
    return RoleAccessHelper.getRolesFeature(features).map(block => {
      const rows = block.featuresPermissions.map(row => selectCheckbox(row, bySection.get(row.feature)));
      return { ...block, featuresPermissions: selectFullAccessCheckbox(rows) };
    });
  }

  /** A record for every row, also for an empty one. Stored bits that no box shows are left behind. */
  static convertModel(matrix: readonly RoleFeatureGroup[], roleId = 0) {
    return matrix
      .flatMap(block => block.featuresPermissions)
      .map(
        ({ id, feature, permissionLevels }) =>
          new RoleProgramAccess({ id, roleProgramId: roleId, feature, access: calculationAccess(permissionLevels) }),
      );
  }
}

function getFeatureLabel(feature: SwitchableFeature | undefined, features: FeatureRecord | null) {
  return feature && features?.[`${feature}Label`];
}

function selectCheckbox(row: RoleFeaturePermission, record?: RoleProgramAccess): RoleFeaturePermission {
  if (!record) return row;
  const isHeld = (type: Box) => type !== Box.AllFull && AccessFlagHelper.can(record.access, accessCount[type]);
  const permissionLevels = row.permissionLevels.map(box => ({ ...box, selected: isHeld(box.type) }));
  return { ...row, id: record.id, permissionLevels };
}

function selectFullAccessCheckbox(rows: RoleFeaturePermission[]) {
  if (!isAllTicked(rows)) return rows;
  return rows.map(row => ({
    ...row,
    permissionLevels: row.permissionLevels.map(box => (box.type === Box.AllFull ? { ...box, selected: true } : box)),
  }));
}

function calculationAccess(boxes: readonly RolePermissionLevel[]) {
  return boxes.reduce((bits, { type, selected }) => (selected ? bits | accessCount[type] : bits), 0);
}
