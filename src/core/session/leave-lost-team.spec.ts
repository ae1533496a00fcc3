import { leaveLostTeam } from './leave-lost-team';
import { NavigateTo } from '~/core/navigation/navigation.actions';
import { setUpSignedIn } from '~/testing/signed-in';

it.each([
  ['leads to the list of teams', 1, 1],
  ['leads nowhere when another team was chosen meanwhile', 2, 0],
])('%s once the page is closed', async (_, teamId, pageLoads) => {
  const { store, dispatched, workIn } = setUpSignedIn([]);
  const closing = Promise.resolve();
  leaveLostTeam(store, closing);
  workIn(teamId);
  await closing;
  expect(dispatched.filter(action => action instanceof NavigateTo)).toHaveLength(pageLoads);
});
