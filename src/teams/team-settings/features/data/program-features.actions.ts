import type { ProgramFeaturesModel } from './program-features-model';

export class LoadProgramFeaturesModel {
  static readonly type = '[ProgramFeatures] Load program features model';
}

export class UpdateProgramFeaturesModel {
  static readonly type = '[ProgramFeatures] Update program features model';
  constructor(readonly payload: ProgramFeaturesModel) {}
}
