export class StartDownloading {
  static readonly type = '[GenerateOperationsInfo] Start downloading';
}

export class FinishDownloading {
  static readonly type = '[GenerateOperationsInfo] Finish downloading';
}

export class StartPrinting {
  static readonly type = '[GenerateOperationsInfo] Start printing';
}

export class FinishPrinting {
  static readonly type = '[GenerateOperationsInfo] Finish printing';
}
