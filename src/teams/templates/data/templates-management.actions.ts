export class SetTemplatesFilter {
  static readonly type = '[Templates Management] Set Filter';
  constructor(
    readonly showPublic: boolean,
    readonly showPrivate: boolean,
  ) {}
}
