import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Actions, ofActionSuccessful } from '@ngxs/store';
import { filter, merge } from 'rxjs';
import { SetCurrentTeamForUser } from '~/core/session/current-user.actions';

/**
 * When the header's search empties itself, without a word to the page: it has led elsewhere, or the menu here anew. A
 * move that is given up, and code that is fetched ahead, end no search.
 */
export function searchEndings() {
  return merge(
    inject(Router).events.pipe(filter(event => event instanceof NavigationEnd)),
    inject(Actions).pipe(ofActionSuccessful(SetCurrentTeamForUser)),
  );
}
