import { BaseModel } from '~/core/models/base-model';

export class PositionsBoardThumbnail extends BaseModel {
  /** The stored path of the uploaded picture. */
  thumbnail!: string;
  /** The board's. */
  id!: number;

  constructor(record?: Partial<PositionsBoardThumbnail>) {
    super(record);
  }
}
