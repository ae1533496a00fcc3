export class LoadListTimeZones {
  static readonly type = '[TimeZones] Load list time zones';
}

export class SearchCountriesInTimeZones {
  static readonly type = '[TimeZones] Search countries in time zones';
  constructor(readonly search: string) {}
}

export class RemoveDailightTimeInCountries {
  static readonly type = '[TimeZones] Remove dailight time in countries';
  constructor(readonly ids: number[]) {}
}
