import { BaseModel } from '~/core/models/base-model';

/** A person in a position on the board. */
export class PositionPlayer extends BaseModel {
  /** 0 until the board is saved. */
  id!: number;
  personId!: number;
  /** Order of the person among the people on the same board position, starting at 0. */
  position!: number;
  name!: string;
  photo?: string | null;
  roleId!: number;

  constructor(record?: Partial<PositionPlayer>) {
    super(record);
  }
}
