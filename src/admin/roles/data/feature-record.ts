import type { ProgramFeatures } from '~/core/models/program-features';

export type SwitchableFeature = 'dashboard' | 'calendar' | 'roster' | 'positionsBoard' | 'quiz' | 'chat';

/** What a team's features and a template have in common: which features are on, and what they are called. */
export type FeatureRecord = {
  [Key in `${SwitchableFeature}${'Enabled' | 'Label'}`]?: ProgramFeatures[Key] | null;
};
