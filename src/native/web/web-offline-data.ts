import { Injectable } from '@angular/core';
import { of } from 'rxjs';
import { OfflineData } from '../offline-data';

@Injectable()
export class WebOfflineData extends OfflineData {
  send() {
    return of(null);
  }

  actions() {
    return [];
  }

  execute() {
    return of(null);
  }

  reportHubConnection() {}
}
