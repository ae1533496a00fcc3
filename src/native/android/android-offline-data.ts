import { Injectable } from '@angular/core';
import { PhoneOfflineData } from '../phone/phone-offline-data';
import { SystemHubMethods } from '~/hub/system-hub-methods';

@Injectable()
export class AndroidOfflineData extends PhoneOfflineData {
  override reportHubConnection(isConnected: boolean) {
    this.execute(SystemHubMethods.setHubConnection, isConnected);
  }
}
