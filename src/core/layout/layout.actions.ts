import type { AppKind, Breakpoint, WindowHeight } from '~/core/enums/layout';

export class ToggleFullscreen {
  static readonly type = '[Layout] Toggle fullscreen';
}

export class OpenPrimaryMenu {
  static readonly type = '[Layout] Open primary menu';
}

export class ClosePrimaryMenu {
  static readonly type = '[Layout] Close primary menu';
}

export class OpenSecondaryMenu {
  static readonly type = '[Layout] Open secondary menu';
}

export class CloseSecondaryMenu {
  static readonly type = '[Layout] Close secondary menu';
}

export class ToggleSecondaryMenu {
  static readonly type = '[Layout] Toggle secondary menu';
}

export class SortOption {
  static readonly type = '[Layout] sort option';
  constructor(readonly sortOption: string[]) {}
}

export class OpenLocalMenu {
  static readonly type = '[Layout] Open local menu';
}

export class CloseLocalMenu {
  static readonly type = '[Layout] Close local menu';
}

export class SetAlias {
  static readonly type = '[Layout] Set alias';
  constructor(readonly payload: Breakpoint) {}
}

export class SetWindowHeight {
  static readonly type = '[Layout] set window height';
  constructor(readonly value: WindowHeight) {}
}

export class SetApplicationModule {
  static readonly type = '[Layout] set application module';
  constructor(readonly value: AppKind) {}
}
