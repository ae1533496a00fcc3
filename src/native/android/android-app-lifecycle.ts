import { Injectable, inject } from '@angular/core';
import { fromEvent } from 'rxjs';
import { PhoneAppLifecycle } from '../phone/phone-app-lifecycle';
import { BRIDGE_PLUGIN } from '../plugins/plugin-tokens';

@Injectable()
export class AndroidAppLifecycle extends PhoneAppLifecycle {
  private readonly plugin = inject(BRIDGE_PLUGIN);

  override backButton() {
    return fromEvent(document, 'backbutton');
  }

  override clearBadge() {
    this.plugin.clearBadge().catch(() => undefined);
  }
}
