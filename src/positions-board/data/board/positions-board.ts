import type { PositionCard } from '../positions/position-card';
import { BaseModel } from '~/core/models/base-model';

export class PositionsBoard extends BaseModel {
  /** 0 until it is saved. */
  id!: number;
  name!: string;
  programId!: number;
  /** null at the top. */
  parentDirectoryId!: number | null;
  isPrivate!: boolean;
  isNew?: boolean;
  /** Filled only when the board is saved: positions are read by themselves. */
  positionsBoardPositions?: PositionCard[];
  thumbnail!: string | null;
  /** Unix seconds. */
  updateTime!: number;
  /** Whoever stands on one of its positions. */
  personIds!: number[];
  /** Set in the list that joins folders and boards. */
  isFolder?: boolean;

  constructor(record?: Partial<PositionsBoard>) {
    super(record);
  }
}
