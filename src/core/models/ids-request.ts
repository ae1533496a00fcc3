export class IdsRequest {
  ids!: number[];

  constructor(record?: Partial<IdsRequest>) {
    Object.assign(this, record);
  }
}
