export class FetchAppConfiguration {
  static readonly type = '[AppConfiguration] Fetch app configuration';
}
