import { BaseModel } from '~/core/models/base-model';

/** Somebody on a position. */
export class PositionPlayer extends BaseModel {
  /** 0 until the board is saved. */
  id!: number;
  personId!: number;
  /** Their place on the position, from 0. */
  position!: number;
  name!: string;
  photo?: string | null;
  roleId!: number;

  constructor(record?: Partial<PositionPlayer>) {
    super(record);
  }
}
