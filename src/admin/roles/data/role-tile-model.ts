import { TileModel } from '~/core/models/tile-model';

export class RoleTileModel extends TileModel {
  /** Number of users who have the role. If it is unknown, the tile doesn't show it. */
  count?: number;

  constructor(record?: Partial<RoleTileModel>) {
    super(record);
  }
}
