import type { PositionPlayer } from './position-player';
import { BaseModel } from '~/core/models/base-model';

/** One position of a board; their order is that of the list. */
export class PositionCard extends BaseModel {
  /** 0 until the board is saved. */
  id!: number;
  positionsBoardId!: number;
  name!: string;
  people!: PositionPlayer[];

  constructor(record?: Partial<PositionCard>) {
    super(record);
  }
}
