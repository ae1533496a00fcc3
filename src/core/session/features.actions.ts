export class InitialLoadFeaturesForUser {
  static readonly type = '[Features] initial load features for user';
}

export class LoadFeaturesForUser {
  static readonly type = '[Features] load features for user';
}

export class SetAllFeaturesDisabled {
  static readonly type = '[Features] set all features disabled';
}

export class SetIsLoadedToFalse {
  static readonly type = '[Features] set isLoaded to false';
}
