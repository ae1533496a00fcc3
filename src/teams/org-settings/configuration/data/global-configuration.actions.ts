import type { AdminConfiguration } from './admin-configuration';

export class FetchGlobalConfiguration {
  static readonly type = '[Global Configuration] fetch';
}

export class UpdateGlobalConfiguration {
  static readonly type = '[Global Configuration] update';
  constructor(readonly payload: AdminConfiguration) {}
}
