import { PermissionSection } from '~/core/enums/access';
import { FeatureKind } from '~/core/enums/features';
import { FeatureRoute } from '~/core/enums/routes';
import type { ProgramFeatures } from '~/core/models/program-features';

/** What decides about a person's way through the current team. */
export interface Viewer {
  canView(section: PermissionSection): boolean;
  isAdmin: boolean;
  features: Partial<ProgramFeatures>;
}

type Switch = keyof ProgramFeatures;

interface FeatureRule {
  feature: FeatureKind;
  route: FeatureRoute;
  /** One of these rights is enough to see the feature. */
  sections: PermissionSection[];
  /** These rights open its pages as well, but put nothing into the menu. */
  pageSections?: PermissionSection[];
  /** Administrators may open its pages whatever their rights in the team. */
  isOpenToAdmins?: boolean;
  /** The team can switch the feature off. */
  switch?: Switch;
  /** The menu asks for this one as well. */
  menuSwitch?: Switch;
}

/** The features in the order in which the member area looks for its landing page. */
const featureRules: readonly FeatureRule[] = [
  {
    feature: FeatureKind.Dashboard,
    route: FeatureRoute.Dashboard,
    sections: [PermissionSection.DashboardModule],
    isOpenToAdmins: true,
  },
  {
    feature: FeatureKind.Calendar,
    route: FeatureRoute.Calendar,
    sections: [PermissionSection.CalendarModule],
    pageSections: [PermissionSection.CalendarViewKeyEventsSection],
    switch: 'calendarEnabled',
  },
  {
    feature: FeatureKind.Roster,
    route: FeatureRoute.Roster,
    sections: [PermissionSection.RosterModule],
    switch: 'rosterEnabled',
  },
  {
    feature: FeatureKind.PositionsBoard,
    route: FeatureRoute.PositionsBoard,
    sections: [PermissionSection.PositionsBoardModule, PermissionSection.PositionsBoardViewAssignedOnlySection],
    switch: 'positionsBoardEnabled',
  },
  {
    feature: FeatureKind.Quiz,
    route: FeatureRoute.Quiz,
    sections: [PermissionSection.QuizModule, PermissionSection.QuizViewAssignedOnlySection],
    switch: 'quizEnabled',
  },
  {
    feature: FeatureKind.Library,
    route: FeatureRoute.Library,
    sections: [PermissionSection.LibraryModule],
  },
  {
    feature: FeatureKind.Chat,
    route: FeatureRoute.Chat,
    sections: [PermissionSection.ChatModule],
    switch: 'chatEnabled',
    menuSwitch: 'chatInAnyProgramEnabled',
  },
];

const teamSettingsSections = [
  PermissionSection.TeamSettingsModule,
  PermissionSection.TeamSettingsRolesSection,
  PermissionSection.TeamSettingsUsersSection,
  PermissionSection.TeamSettingsGroupsSection,
];

export function canViewFeature(feature: FeatureKind, viewer: Viewer) {
  const rule = ruleOf(feature);
  return !!rule && isOn(rule.switch, viewer) && canViewOneOf(rule.sections, viewer);
}

export function hasMenuEntry(feature: FeatureKind, viewer: Viewer) {
  return canViewFeature(feature, viewer) && isOn(ruleOf(feature)?.menuSwitch, viewer);
}

/** Pages open to a few more people than the menu has entries for. */
export function canOpenFeature(feature: FeatureKind, viewer: Viewer) {
  const rule = ruleOf(feature);
  if (!rule || !isOn(rule.switch, viewer)) return false;
  return (
    (!!rule.isOpenToAdmins && viewer.isAdmin) || canViewOneOf([...rule.sections, ...(rule.pageSections ?? [])], viewer)
  );
}

export function canViewTeamSettings(viewer: Viewer) {
  return canViewOneOf(teamSettingsSections, viewer);
}

/** The first page that is open to the person: a feature, the team's settings, or nothing of this team. */
export function landingPage(viewer: Viewer): FeatureRoute | 'team-settings' | null {
  const rule = featureRules.find(({ feature }) => canOpenFeature(feature, viewer));
  return rule?.route ?? (canViewTeamSettings(viewer) ? 'team-settings' : null);
}

function ruleOf(feature: FeatureKind) {
  return featureRules.find(rule => rule.feature === feature);
}

function isOn(name: Switch | undefined, { features }: Viewer) {
  return !name || !!features[name];
}

function canViewOneOf(sections: PermissionSection[], viewer: Viewer) {
  return sections.some(section => viewer.canView(section));
}
