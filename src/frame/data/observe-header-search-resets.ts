import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Actions, ofActionSuccessful } from '@ngxs/store';
import { filter, merge } from 'rxjs';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';

/**
 * Emits when the header clears its search field without notifying the page: after each completed navigation, and after
 * a change of team.
 */
export function observeHeaderSearchResets() {
  return merge(
    inject(Router).events.pipe(filter(event => event instanceof NavigationEnd)),
    inject(Actions).pipe(ofActionSuccessful(SetCurrentTeamForUser)),
  );
}
