import { Injectable, inject } from '@angular/core';
import { Store } from '@ngxs/store';
import { map } from 'rxjs';
import { GetSystemNotificationList } from './system-notification.actions';
import { SystemNotificationState } from './system-notification.state';
import { SearchRequest } from '~/core/models/search-request';

export const firstRequest = new SearchRequest({ sort: 'sendTime', direction: 'desc', skip: 0 });

@Injectable({ providedIn: 'root' })
export class SystemNotificationsResolver {
  private readonly store = inject(Store);

  resolve() {
    return this.store
      .dispatch(new GetSystemNotificationList(firstRequest))
      .pipe(map(() => this.store.selectSnapshot(SystemNotificationState.systemNotificationList)));
  }
}
