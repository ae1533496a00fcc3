export class ChangePassword {
  static readonly type = '[ChangePassword] Change password';
}

export class ClearErrorData {
  static readonly type = '[ChangePassword] Clear error data';
}
