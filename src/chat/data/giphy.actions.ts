export class GetGifs {
  static readonly type = '[Giphy] Get gifs';
  constructor(
    readonly tag: string,
    readonly count: number,
  ) {}
}

export class GetNextGifs {
  static readonly type = '[Giphy] Get next gifs';
  constructor(
    readonly tag: string,
    readonly count: number,
    readonly offset: number,
  ) {}
}

export class GetTrendingGifs {
  static readonly type = '[Giphy] Get trending gifs';
  constructor(readonly count: number) {}
}

export class GetNextTrendingGifs {
  static readonly type = '[Giphy] Get next trending gifs';
  constructor(
    readonly count: number,
    readonly offset: number,
  ) {}
}

export class ServiceError {
  static readonly type = '[Giphy] Service error';
}
