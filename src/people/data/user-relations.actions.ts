export class LoadRelations {
  static readonly type = '[UserRelations] Load relations';
  constructor(readonly personId: number) {}
}

export class DeleteRelation {
  static readonly type = '[UserRelations] DeleteRelation';
  constructor(readonly id: number) {}
}
