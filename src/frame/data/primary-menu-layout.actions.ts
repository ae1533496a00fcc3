/** Opens or folds the side panel that holds the menu. */
export class CallToggleMethod {
  static readonly type = '[PrimaryMenuLayout] Call toggle method';
}
