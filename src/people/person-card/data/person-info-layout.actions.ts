export class EnterEditMode {
  static readonly type = '[Person Info Layout] Enter edit mode';
}

export class LeaveEditMode {
  static readonly type = '[Person Info Layout] Leave edit mode';
}
