import { createSelector } from '@ngxs/store';
import { Theme } from './theme';
import { ZelThemeState } from './zel-theme.state';

export class ThemeSelectors {
  static readonly isLightTheme = createSelector([ZelThemeState.currentTheme], theme => theme === Theme.Light);
}
