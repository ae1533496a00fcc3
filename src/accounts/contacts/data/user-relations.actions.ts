import type { Relation } from '~/core/models/relation';

export class LoadRelations {
  static readonly type = '[UserRelations] Load relations';
  constructor(readonly personId: number) {}
}

export class CreateRelation {
  static readonly type = '[UserRelations] CreateRelation';
  constructor(readonly model: Relation) {}
}

export class ChangeGuard {
  static readonly type = '[UserRelations] Change guard';
  constructor(readonly model: Relation) {}
}

export class DeleteRelation {
  static readonly type = '[UserRelations] DeleteRelation';
  constructor(readonly id: number) {}
}

export class UpdateRelation {
  static readonly type = '[UserRelations] Update relation';
  constructor(readonly model: Relation) {}
}

export class ResetRelations {
  static readonly type = '[UserRelations] Reset relations';
}
