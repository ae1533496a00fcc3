export class GetProgram {
  static readonly type = '[Program] Get Program';
  constructor(readonly id: number) {}
}

export class GetProgramLocation {
  static readonly type = '[Program] Get Program Location';
  constructor(readonly id: number) {}
}

export class SaveProgram {
  static readonly type = '[Program] Save Program';
}

export class DeleteProgram {
  static readonly type = '[Program] Delete';
}

export class DownloadProgram {
  static readonly type = '[Program] Download program';
}

export class PrintProgram {
  static readonly type = '[Program] Print';
}
