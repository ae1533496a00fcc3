export class ClearRelevantAddresses {
  static readonly type = '[LocationAutocomplete] Clear relevant addresses';
}

export class GetRelevantAddresses {
  static readonly type = '[LocationAutocomplete] Get relevant addresses';
  constructor(readonly payload: string) {}
}

export class ChangeTermForLocation {
  static readonly type = '[LocationAutocomplete] Change term for location';
  constructor(readonly payload: string) {}
}

export class GetKeyToUseTomtomApi {
  static readonly type = '[LocationAutocomplete] Get key to use tomtom api';
}
