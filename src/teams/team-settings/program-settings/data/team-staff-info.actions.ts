export class StaffInfoToggle {
  static readonly type = '[TeamStaffInfo] staff info toggle';
  constructor(readonly toggle: boolean) {}
}

export class GetPersonInfo {
  static readonly type = '[TeamStaffInfo] Get person info';
  constructor(readonly id: number) {}
}
