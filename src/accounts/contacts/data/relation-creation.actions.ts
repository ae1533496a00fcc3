import type { ExistingUser } from '~/core/models/existing-user';
import type { Relation } from '~/core/models/relation';

export class SetRelation {
  static readonly type = '[RelationCreation] Set relation value and related data';
  constructor(readonly payload: Relation) {}
}

export class LookUpEmail {
  static readonly type = '[RelationCreation] Set form data to the found person data';
  constructor(readonly payload: string) {}
}

export class SetFoundUser {
  static readonly type = '[RelationCreation] Set form data to the found user data';
  constructor(readonly payload: ExistingUser) {}
}

export class ResetToRelation {
  static readonly type = '[RelationCreation] Reset form data to current relation';
}

export class SaveRelation {
  static readonly type = '[RelationCreation] Save relation from filled form data';
}
