import { TileModel } from '~/core/models/tile-model';

export class RoleTileModel extends TileModel {
  /** Number of users who have the role. If the number is unknown, the tile shows none. */
  count?: number;

  constructor(record?: Partial<RoleTileModel>) {
    super(record);
  }
}
