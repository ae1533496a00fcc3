import type { FeatureKind } from '~/core/enums/features';

export class PrimaryMenuGetPrimaryMenuItems {
  static readonly type = '[PrimaryMenu] Get primary menu items';
}

export class GetUpdatedFeatures {
  static readonly type = '[PrimaryMenu] Get updated features';
}

export class SetPrimaryMenuItem {
  static readonly type = '[PrimaryMenu] Set primary menu item';
  constructor(readonly selectedFeature: FeatureKind) {}
}

export class ChangeHiddenPrimaryMenu {
  static readonly type = '[PrimaryMenu] Change hidden primary menu';
  constructor(readonly isHide: boolean) {}
}

export class ReplacePrimaryMenuWithToolbar {
  static readonly type = '[PrimaryMenu] Replace primary menu with toolbar';
  constructor(readonly isReplacedByToolbar: boolean) {}
}
