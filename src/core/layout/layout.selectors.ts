import { createSelector } from '@ngxs/store';
import { LayoutState } from './layout.state';
import { MenuStatus } from './menu-status';
import { Breakpoint } from '~/core/enums/layout';

export class LayoutSelectors {
  static readonly isPrimaryCollapsed = createSelector(
    [LayoutState.primaryMenuStatus],
    status => status === MenuStatus.Closed,
  );
  static readonly isSecondaryCollapsed = createSelector(
    [LayoutState.secondaryMenuStatus],
    status => status === MenuStatus.Closed,
  );
  static readonly isFullscreen = createSelector([LayoutState.isFullscreen], isFullscreen => isFullscreen);
  static readonly windowHeight = createSelector([LayoutState.windowHeight], height => height);
  static readonly alias = createSelector([LayoutState.alias], alias => alias);
  /** Narrower than 960 px. */
  static readonly isLtMd = createSelector([LayoutState.alias], alias => (alias ?? Breakpoint.XL) < Breakpoint.MD);
  /** Narrower than 1280 px. */
  static readonly isLtLg = createSelector([LayoutState.alias], alias => (alias ?? Breakpoint.XL) < Breakpoint.LG);
}
