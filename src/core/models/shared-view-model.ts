import type { FeatureKind } from '~/core/enums/features';

export class SharedViewModel {
  personId?: number;
  personIds?: number[];
  groupIds?: number[];
  featureId?: number;
  featureType?: FeatureKind;
  title?: string;
  startVideoCall?: boolean;
  isJoinVideoCall?: boolean;
  realmId?: string;

  constructor(record?: Partial<SharedViewModel>) {
    Object.assign(this, record);
  }
}
