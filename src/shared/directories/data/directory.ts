import type { FeatureKind } from '~/core/enums/features';
import { BaseTimedEntity } from '~/core/models/base-timed-entity';

/** A folder in which a feature keeps its items. */
export class Directory extends BaseTimedEntity {
  name!: string;
  featureType!: FeatureKind;
  /** The folder around it; null at the top. */
  parentDirectoryId!: number | null;
  /** How many folders and items are inside. */
  filesCount?: number;

  constructor(record?: Partial<Directory>) {
    super(record);
  }
}
