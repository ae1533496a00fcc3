import * as PersonPreferencesActions from './person-preferences.actions';
import { PersonPreferencesState } from './person-preferences.state';
import { PersonPreference } from '~/core/models/person-preference';
import { setUpStore } from '~/testing/store';

const seen = new PersonPreference({ category: 'GuidedTour', key: 'chat', value: 'true' });
const other = new PersonPreference({ category: 'Other', key: 'chat', value: 'true' });

it('tells an unknown list from an empty one, and reads it again only after a change that succeeded', () => {
  const { store, http } = setUpStore([PersonPreferencesState]);
  const tour = () => store.selectSnapshot(PersonPreferencesState.personPreferencesByCategory('GuidedTour'));
  const update = () => store.dispatch(new PersonPreferencesActions.UpdatePersonPreference(seen));
  const changes = () => http.expectOne({ method: 'POST', url: '/api/PersonPreference' });
  expect(tour()).toBeUndefined();
  update().subscribe({ error: () => undefined });
  changes().flush(null, { status: 500, statusText: 'Failed' });
  http.verify();
  update();
  changes().flush(seen);
  http.expectOne({ method: 'GET', url: '/api/PersonPreference' }).flush([other, seen]);
  expect(tour()).toEqual([seen]);
});
