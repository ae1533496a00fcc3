import { AdminConfiguration } from './admin-configuration';
import { UpdateGlobalConfiguration } from './global-configuration.actions';
import { GlobalConfigurationState } from './global-configuration.state';
import { setUpSignedIn } from '~/testing/signed-in';

it('leaves alone what another administrator has switched meanwhile', () => {
  const { store, hold, http, answer } = setUpSignedIn([GlobalConfigurationState]);
  const loaded = { id: 1, allowCreateProgram: true, allowSelfRegister: true };
  hold({ globalConfiguration: { options: loaded } });
  store.dispatch(new UpdateGlobalConfiguration(new AdminConfiguration({ ...loaded, allowCreateProgram: false })));
  answer('AdminConfiguration', { ...loaded, allowSelfRegister: false });
  const { method, body } = http.expectOne('/api/AdminConfiguration').request;
  expect([method, body]).toEqual(['PUT', { id: 1, allowCreateProgram: false, allowSelfRegister: false }]);
});
