import type { ProgramFeatures } from '~/core/models/program-features';

export type SwitchableFeature = 'dashboard' | 'calendar' | 'roster' | 'positionsBoard' | 'quiz' | 'chat';

/** Which features are switched on, and their names. Teams and templates both have these fields. */
export type FeatureRecord = {
  [Key in `${SwitchableFeature}${'Enabled' | 'Label'}`]?: ProgramFeatures[Key] | null;
};
