import type { FeaturesForm } from './features-form';
import type { ProgramFeaturesModel } from './program-features-model';
import { FeatureKind } from '~/core/enums/features';

/** A row of the features page. `name`, `title` and `description` are translation keys. */
interface FeatureRow {
  kind: FeatureKind;
  icon: string;
  name: string;
  title: string;
  description: string;
  defaultLabel?: Extract<keyof ProgramFeaturesModel, `default${string}`>;
  label?: keyof FeaturesForm['controls']['names']['controls'];
  switch?: keyof FeaturesForm['controls']['enables']['controls'];
}

export const featureRows: FeatureRow[] = [
  {
    kind: FeatureKind.Chat,
    icon: 'chat',
    name: 'FEATURES.NAME.CHAT',
    title: 'FEATURES.DESCRIPTION.CHAT_TITLE',
    description: 'FEATURES.DESCRIPTION.CHAT',
    switch: 'chat',
  },
  {
    kind: FeatureKind.Dashboard,
    icon: 'home',
    name: 'FEATURES.NAME.DASHBOARD',
    title: 'FEATURES.DESCRIPTION.DASHBOARD_TITLE',
    description: 'FEATURES.DESCRIPTION.DASHBOARD',
    defaultLabel: 'defaultDashboardLabel',
    label: 'dashboard',
  },
  {
    kind: FeatureKind.Calendar,
    icon: 'event',
    name: 'FEATURES.NAME.CALENDAR',
    title: 'FEATURES.DESCRIPTION.CALENDAR_TITLE',
    description: 'FEATURES.DESCRIPTION.CALENDAR',
    defaultLabel: 'defaultCalendarLabel',
    label: 'calendar',
    switch: 'calendar',
  },
  {
    kind: FeatureKind.Roster,
    icon: 'people_outline',
    name: 'FEATURES.NAME.ROSTER',
    title: 'FEATURES.DESCRIPTION.ROSTER_TITLE',
    description: 'FEATURES.DESCRIPTION.ROSTER',
    defaultLabel: 'defaultRosterLabel',
    label: 'roster',
    switch: 'roster',
  },
  {
    kind: FeatureKind.PositionsBoard,
    icon: 'format_list_numbered',
    name: 'FEATURES.NAME.POSITIONS_BOARD',
    title: 'FEATURES.DESCRIPTION.POSITIONS_BOARD_TITLE',
    description: 'FEATURES.DESCRIPTION.POSITIONS_BOARD',
    defaultLabel: 'defaultPositionsBoardLabel',
    label: 'depth',
    switch: 'depth',
  },
  {
    kind: FeatureKind.Quiz,
    icon: 'playlist_add_check',
    name: 'FEATURES.NAME.QUIZ',
    title: 'FEATURES.DESCRIPTION.QUIZ_TITLE',
    description: 'FEATURES.DESCRIPTION.QUIZ',
    defaultLabel: 'defaultQuizLabel',
    label: 'quiz',
    switch: 'quiz',
  },
];
