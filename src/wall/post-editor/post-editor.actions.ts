/** The toolbar's switch starts unchecked whatever the post's own value is, so it only asks for the opposite. */
export class ToggleDisableCommentsCheckbox {
  static readonly type = '[Zel Editor] Toggle disable comments checkbox';
}
