import { TileModel } from '~/core/models/tile-model';

export class RoleTileModel extends TileModel {
  /** How many people hold the role; without it the tile has no details. */
  count?: number;

  constructor(record?: Partial<RoleTileModel>) {
    super(record);
  }
}
