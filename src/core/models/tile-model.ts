import { BaseModel } from './base-model';

/** A person, a group or a role as a card with a picture. */
export class TileModel extends BaseModel {
  id!: number;
  name!: string;
  photo?: string;
  /** Short texts under the name. */
  details?: string[];
  selected?: boolean;
  assigned?: boolean;

  constructor(record?: Partial<TileModel>) {
    super(record);
  }
}
