import type { Store } from '@ngxs/store';
import { CurrentTeamState } from './current-team.state';
import { AppConstants } from '~/core/build/app-constants';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { NavigateTo } from '~/core/navigation/navigation.actions';

/** To the list of teams, which then says why. */
export function leaveLostTeam(store: Store) {
  const team = store.selectSnapshot(CurrentTeamState.team);
  if (team) LocalStorageService.setLostTeam(team.name);
  store.dispatch(new NavigateTo(AppConstants.manageTeamsPath));
}
