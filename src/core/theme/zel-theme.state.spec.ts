import { EMPTY } from 'rxjs';
import { Theme } from './theme';
import { ThemeSelectors } from './theme.selectors';
import { ChangeTheme } from './zel-theme.actions';
import { ZelThemeState } from './zel-theme.state';
import { OfflineData } from '~/native/offline-data';
import { setUpStore } from '~/testing/store';

describe('ZelThemeState', () => {
  function start(stored?: string) {
    if (stored !== undefined) localStorage.setItem('zel_theme', stored);
    const send = vi.fn(() => EMPTY);
    const { store } = setUpStore([ZelThemeState], [{ provide: OfflineData, useValue: { send } }]);
    return { store, send };
  }

  it.each([
    ['nothing is stored', undefined, Theme.Light, []],
    ['the dark theme is stored', '2', Theme.Dark, [['changetheme', [2]]]],
    ['the stored text is damaged', 'dark', Theme.Light, []],
  ])('the client starts with the stored theme, or else with the light one (%s)', (_, stored, theme, reports) => {
    const { store, send } = start(stored);
    expect(store.selectSnapshot(ZelThemeState.currentTheme)).toBe(theme);
    expect(send.mock.calls).toEqual(reports);
  });

  it('a change between the light and the dark theme is stored and reported to the native part of a phone app', () => {
    const { store, send } = start();

    store.dispatch(new ChangeTheme());
    expect(store.selectSnapshot(ThemeSelectors.isLightTheme)).toBe(false);
    expect(localStorage.getItem('zel_theme')).toBe('2');

    store.dispatch(new ChangeTheme());
    expect(store.selectSnapshot(ThemeSelectors.isLightTheme)).toBe(true);
    expect(localStorage.getItem('zel_theme')).toBe('1');
    expect(send.mock.calls).toEqual([
      ['changetheme', [2]],
      ['changetheme', [1]],
    ]);
  });
});
