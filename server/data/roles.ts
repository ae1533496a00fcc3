import { AccessFlag, PermissionSection as Section } from '../../src/core/enums/access';
import { nextId, type World } from './world';

export interface Access {
  feature: Section;
  access: number;
}

export interface Role {
  id: number;
  programId: number;
  /** Of the group of its holders. */
  groupId: number;
  name: string;
  accesses: Access[];
  /** Whoever asks to join in this role waits for a yes. */
  needsApproval: boolean;
}

const { View, Edit, Create, Delete } = AccessFlag;
const everything = View | Edit | Create | Delete;

const may = (access: number, ...sections: Section[]): Access[] => sections.map(feature => ({ feature, access }));

export const fullAccess = may(
  everything,
  ...Object.values(Section).filter(
    (section): section is Section => typeof section === 'number' && !Section[section].endsWith('Removed'),
  ),
);

const write = View | Edit | Create;

/** But for the coach's, these are rights that the role editor's boxes can show: saving one untouched keeps them. */
const rolesOfEveryTeam = {
  Coach: fullAccess,
  Physio: [
    ...may(write, Section.DashboardModule, Section.DashboardCommentsSection),
    ...may(write, Section.CalendarModule, Section.RosterModule),
    ...may(write, Section.PersonInfoModule, Section.PersonInfoNotesSection),
    ...may(everything, Section.ChatGroupConversations),
    ...may(View, Section.CalendarViewKeyEventsSection, Section.ChatModule, Section.ChatVideoCalls),
    ...may(View, Section.LibraryModule, Section.TeamSettingsGroupsSection),
  ],
  Player: [
    ...may(View, Section.DashboardModule, Section.CalendarModule, Section.LibraryModule),
    ...may(View, Section.PositionsBoardViewAssignedOnlySection, Section.QuizViewAssignedOnlySection),
    ...may(View, Section.ChatModule, Section.ChatVideoCalls),
    ...may(write, Section.DashboardCommentsSection),
    ...may(everything, Section.ChatGroupConversations),
  ],
  Parent: may(View, Section.DashboardModule, Section.CalendarModule, Section.ChatModule),
};

export type RoleName = keyof typeof rolesOfEveryTeam;

export const createRoles = (programId: number): Role[] =>
  Object.entries(rolesOfEveryTeam).map(([name, accesses], index) => ({
    id: programId * 10 + index,
    programId,
    groupId: programId * 1000 + index + 1,
    name,
    accesses: structuredClone(accesses),
    needsApproval: name !== 'Parent',
  }));

export function addRole(world: World, programId: number, { name, accesses }: Pick<Role, 'name' | 'accesses'>) {
  const id = nextId(world.roles);
  const role = {
    id,
    programId,
    groupId: 1_000_000 + id,
    name,
    accesses: structuredClone(accesses),
    needsApproval: true,
  };
  world.roles.push(role);
  return role;
}
