import * as LayoutActions from './layout.actions';
import { LayoutState } from './layout.state';
import { MenuStatus } from './menu-status';
import { setUpStore } from '~/testing/store';

const { Closed, Open, Minimized } = MenuStatus;
const fullscreen = new LayoutActions.ToggleFullscreen();
const toggle = new LayoutActions.ToggleSecondaryMenu();
const open = new LayoutActions.OpenSecondaryMenu();
const close = new LayoutActions.CloseSecondaryMenu();

describe('LayoutState', () => {
  it.each([
    ['initially', [], Open, Open],
    ['in full-screen mode', [fullscreen], Closed, Closed],
    ['secondary menu opened in full-screen mode', [fullscreen, toggle], Closed, Open],
    ['after full-screen mode', [fullscreen, toggle, toggle, fullscreen], Open, Open],
    ['in full-screen mode for the second time', [fullscreen, toggle, fullscreen, fullscreen], Closed, Closed],
    ['secondary menu closed before full-screen mode', [toggle, fullscreen, toggle], Closed, Closed],
    ['secondary menu opened again in full-screen mode', [close, fullscreen, open], Closed, Open],
    ['primary menu closed', [new LayoutActions.ClosePrimaryMenu()], Minimized, Open],
  ])(
    'full-screen mode hides both menus until the user opens one or leaves the mode (%s)',
    (_, actions, primary, secondary) => {
      const { store } = setUpStore([LayoutState]);
      actions.forEach(action => store.dispatch(action));
      expect(store.selectSnapshot(LayoutState.primaryMenuStatus)).toBe(primary);
      expect(store.selectSnapshot(LayoutState.secondaryMenuStatus)).toBe(secondary);
    },
  );
});
