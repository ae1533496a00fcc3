/** Asks the post for the opposite of what it has chosen. */
export class ToggleDisableCommentsCheckbox {
  static readonly type = '[Zel Editor] Toggle disable comments checkbox';
  constructor(
    /** The post; several can be open for writing. */
    readonly payload?: number,
  ) {}
}
