import type { FeatureKind } from '~/core/enums/features';

export interface MoveDirectoriesRequest {
  feature: FeatureKind;
  directoryIds: number[];
  featureItemIds: number[];
  /** The folder that takes them in; null for the top. */
  to: number | null;
}
