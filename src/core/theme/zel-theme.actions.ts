export class ChangeTheme {
  static readonly type = '[ZelTheme] Change theme';
}
