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

interface FeatureRule {
  feature: FeatureKind;
  route: FeatureRoute;
  /** One of these rights puts the feature into the menu. */
  sections: PermissionSection[];
  /** These open its pages as well, without a menu entry. */
  pageSections?: PermissionSection[];
  isOpenToAdmins?: boolean;
  /** The team has switched all of these on. */
  switches: (keyof ProgramFeatures)[];
}

/** The features in the order in which the member area looks for its landing page. */
export const featureRules: readonly FeatureRule[] = [
  {
    feature: FeatureKind.Dashboard,
    route: FeatureRoute.Dashboard,
    sections: [PermissionSection.DashboardModule],
    isOpenToAdmins: true,
    switches: [],
  },
  {
    feature: FeatureKind.Calendar,
    route: FeatureRoute.Calendar,
    sections: [PermissionSection.CalendarModule],
    pageSections: [PermissionSection.CalendarViewKeyEventsSection],
    switches: ['calendarEnabled'],
  },
  {
    feature: FeatureKind.Roster,
    route: FeatureRoute.Roster,
    sections: [PermissionSection.RosterModule],
    switches: ['rosterEnabled'],
  },
  {
    feature: FeatureKind.PositionsBoard,
    route: FeatureRoute.PositionsBoard,
    sections: [PermissionSection.PositionsBoardModule, PermissionSection.PositionsBoardViewAssignedOnlySection],
    switches: ['positionsBoardEnabled'],
  },
  {
    feature: FeatureKind.Quiz,
    route: FeatureRoute.Quiz,
    sections: [PermissionSection.QuizModule, PermissionSection.QuizViewAssignedOnlySection],
    switches: ['quizEnabled'],
  },
  {
    feature: FeatureKind.Library,
    route: FeatureRoute.Library,
    sections: [PermissionSection.LibraryModule],
    switches: [],
  },
  {
    feature: FeatureKind.Chat,
    route: FeatureRoute.Chat,
    sections: [PermissionSection.ChatModule],
    switches: ['chatEnabled'],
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
  return !!rule && isSwitchedOn(rule, viewer) && rule.sections.some(section => viewer.canView(section));
}

/** Pages open for a few more people than the menu has entries for. */
export function canOpenFeature(feature: FeatureKind, viewer: Viewer) {
  const rule = ruleOf(feature);
  if (!rule || !isSwitchedOn(rule, viewer)) return false;
  return (
    (!!rule.isOpenToAdmins && viewer.isAdmin) ||
    [...rule.sections, ...(rule.pageSections ?? [])].some(section => viewer.canView(section))
  );
}

export function canViewTeamSettings(viewer: Viewer) {
  return teamSettingsSections.some(section => viewer.canView(section));
}

/** The first page that is open to the person: a feature, the team's settings, or nothing of this team. */
export function landingPage(viewer: Viewer): FeatureRoute | 'team-settings' | null {
  const rule = featureRules.find(({ feature }) => canOpenFeature(feature, viewer));
  return rule?.route ?? (canViewTeamSettings(viewer) ? 'team-settings' : null);
}

function ruleOf(feature: FeatureKind) {
  return featureRules.find(rule => rule.feature === feature);
}

function isSwitchedOn({ switches }: FeatureRule, { features }: Viewer) {
  return switches.every(name => features[name]);
}
