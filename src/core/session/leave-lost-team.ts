import type { Store } from '@ngxs/store';
import { CurrentTeamState } from './current-team.state';
import { CurrentUserState } from './current-user.state';
import { AppConstants } from '~/core/build/app-constants';
import { LocalStorageService } from '~/core/build/local-storage.service';
import { NavigateTo } from '~/core/navigation/navigation.actions';

/** To the list of teams, which then says why. A page that is being closed goes first. */
export function leaveLostTeam(store: Store, closing?: Promise<unknown>) {
  const team = store.selectSnapshot(CurrentTeamState.team);
  if (team) LocalStorageService.setLostTeam(team.name);
  const currentId = () => store.selectSnapshot(CurrentUserState.currentTeamId);
  const lostId = currentId();
  const leave = () => {
    const isInAnother = currentId() && currentId() !== lostId; // chosen while the page was closing
    if (!isInAnother) store.dispatch(new NavigateTo(AppConstants.manageTeamsPath));
  };
  if (closing) closing.finally(leave);
  else leave();
}
