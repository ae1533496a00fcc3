import { Directive, type OnDestroy } from '@angular/core';
import type { Subscription } from 'rxjs';

/** Ends the subscriptions that a screen has put into its list when the screen goes. */
@Directive()
export abstract class BaseComponent implements OnDestroy {
  protected subscriptions: (Subscription | null | undefined)[] = [];

  ngOnDestroy() {
    this.subscriptions.forEach(subscription => subscription?.unsubscribe());
  }
}
