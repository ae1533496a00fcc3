import type { ProgramsSearchModel } from './programs-search-model';

export class GetProgramList {
  static readonly type = '[Programs] Get List';
}

export class LazyLoadPrograms {
  static readonly type = '[Programs] Lazy Load';
}

export class SetSearchPrograms {
  static readonly type = '[Programs] Set Search Programs';
  constructor(readonly model?: ProgramsSearchModel) {}
}

export class SetSelectedProgramsIds {
  static readonly type = '[Programs] Set Selected Programs Ids';
  constructor(readonly ids?: number[]) {}
}

export class ResetSelectedProgramIds {
  static readonly type = '[Programs] Reset selectedIds';
}

export class DeletePrograms {
  static readonly type = '[Programs] Delete Programs';
  constructor(readonly ids: number[]) {}
}

export class PrintPrograms {
  static readonly type = '[Programs] Print';
}

export class GetSystemProgramId {
  static readonly type = '[Programs] Get System Program Id';
}

export class ResetProgramsSearch {
  static readonly type = '[Programs] Reset search';
}
