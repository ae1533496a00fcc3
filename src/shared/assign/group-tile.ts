import type { GroupKind } from '~/core/enums/people';
import { TileModel } from '~/core/models/tile-model';
import type { AccessLevel } from './access-level';

/** A group that the user can select when something is assigned or shared. */
export class GroupTile extends TileModel {
  personIds?: number[];
  groupType?: GroupKind;
  accessLevel?: AccessLevel;
  disabled?: boolean;

  constructor(record?: Partial<GroupTile>) {
    super(record);
  }
}
