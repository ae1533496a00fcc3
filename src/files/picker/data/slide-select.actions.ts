export class ParseFile {
  static readonly type = '[Slide Select] Parse file';
  constructor(readonly file: Blob) {}
}

/** Converts a document of the library into slides. */
export class ParseFileById {
  static readonly type = '[Slide Select] Parse file by id';
  constructor(readonly fileId: number) {}
}

/** Stops asking the server for the status of the slide conversion, because the slides aren't needed any more. */
export class ForgetTask {
  static readonly type = '[Slide Select] Forget task';
}

export class CheckSlideParsingStatus {
  static readonly type = '[Slide Select] Check slide parsing status';
  constructor(readonly taskId: number) {}
}

export class LoadSlidesByTaskId {
  static readonly type = '[Slide Select] Load slides by task id';
  constructor(readonly taskId: number) {}
}
