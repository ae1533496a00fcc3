import type { JoinCode } from '~/core/models/join-code';

export class CreateJoinCode {
  static readonly type = '[JoinCode] Create join code';
}

export class UpdateJoinCode {
  static readonly type = '[JoinCode] Update join code';
  constructor(readonly model: JoinCode) {}
}

export class GenerateNewJoinCode {
  static readonly type = '[JoinCode] Generate new join code';
}

export class LoadJoinCode {
  static readonly type = '[JoinCode] Load join code';
}
