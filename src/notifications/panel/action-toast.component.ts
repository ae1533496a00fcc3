import { ChangeDetectionStrategy, Component } from '@angular/core';
import { BaseToastComponent } from '~/core/toasts/base-toast.component';

/** Says what was done; its title takes that back. A tap beside the title leaves it open. */
@Component({
  selector: '[zel-action-toast.component]',
  template: `
    <button class="toast-title" type="button" aria-keyshortcuts="Control+Z" (click)="act()">{{ title() }}</button>
    <div class="toast-message" role="status">{{ message() }}</div>
  `,
  styles: `
    :host {
      flex-direction: column;
      align-items: flex-start;
      gap: 2px;
      cursor: default;
    }

    button {
      padding: 0;
      border: 0;
      color: var(--notice-accent);
      background: none;
      cursor: pointer;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionToastComponent extends BaseToastComponent {
  constructor() {
    super();
    this.options.update(options => ({ ...options, tapToDismiss: false }));
  }

  act() {
    if (this.state() === 'removed') return;
    this.toastPackage.triggerAction();
    this.toastPackage.toastRef.manualClose();
  }
}
