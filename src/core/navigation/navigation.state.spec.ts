import { NavigateTo, OpenInWindow } from './navigation.actions';
import { NavigationService } from './navigation.service';
import { NavigationState } from './navigation.state';
import { setUpStore } from '~/testing/store';

it('leaves the router for whole page loads and new windows', () => {
  const navigation = { goTo: vi.fn(), open: vi.fn() };
  const { store } = setUpStore([NavigationState], [{ provide: NavigationService, useValue: navigation }]);

  store.dispatch([new NavigateTo('/?_=1#/login'), new OpenInWindow('/#/zel')]);

  expect(navigation.goTo).toHaveBeenCalledExactlyOnceWith('/?_=1#/login');
  expect(navigation.open).toHaveBeenCalledExactlyOnceWith('/#/zel');
});
