import { Injectable, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { map } from 'rxjs';
import { LoadAccessRequests } from '~/admin/users/data/user-access-requests.actions';
import { UserAccessRequestsState } from '~/admin/users/data/user-access-requests.state';

@Injectable({ providedIn: 'root' })
export class AccessRequestsResolver {
  private readonly store = inject(Store);

  resolve() {
    const requests = () => this.store.selectSnapshot(UserAccessRequestsState.requests);
    return this.store.dispatch(new LoadAccessRequests()).pipe(map(requests));
  }
}
