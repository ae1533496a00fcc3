import type { PersonEditModel } from './person-edit-model';

export class LoadPerson {
  static readonly type = '[Person Info] Load person';
  constructor(readonly personId: number) {}
}

export class RefreshUpdatedPerson {
  static readonly type = '[Person Info] Refresh updated person';
  constructor(readonly person: PersonEditModel) {}
}

export class SaveAndUpdatePerson {
  static readonly type = '[Person Info] Save and update person';
}

export class UpdatePersonForm {
  static readonly type = '[Person Info] Update person form';
}

export class UpdatePersonFormPhoto {
  static readonly type = '[Person Info] Update person form photo';
  constructor(readonly path: string | null) {}
}

export class UpdatePerson {
  static readonly type = '[Person Info] Update person';
  constructor(readonly person: PersonEditModel) {}
}

export class UpdatePersonNotes {
  static readonly type = '[Person Info] Update person notes';
}

export class DeletePerson {
  static readonly type = '[Person Info] Delete person';
}

export class RemoveDeletedPerson {
  static readonly type = '[Person Info] Remove deleted person';
  constructor(readonly personId: number) {}
}

export class ResetPersonInfo {
  static readonly type = '[Person Info] Reset person info';
}
