import { ChangeDetectionStrategy, Component, type ElementRef, viewChild } from '@angular/core';
import { BaseToastComponent } from '~/core/toasts/base-toast.component';

/** Says what was done; its title takes that back. A tap beside the title leaves it open. */
@Component({
  selector: '[zel-action-toast.component]',
  template: `
    <button
      #action
      class="toast-title"
      type="button"
      aria-keyshortcuts="Control+Z"
      (click)="act()"
      (focus)="onFocus($event)"
      (blur)="delayedHideToast()"
      (keydown.tab)="giveFocusBack()"
      (keydown.shift.tab)="stepBack($event)"
      (keydown.escape)="stepBack($event)"
    >
      {{ title() }}
    </button>
    <div class="toast-message" role="status">{{ message() }}</div>
  `,
  styles: `
    :host {
      flex-direction: column;
      gap: 0;
      padding: 0;
      cursor: default;
    }

    button {
      --ring-gap: -4px;

      min-height: 44px;
      padding: 0 18px;
      border: 0;
      border-radius: inherit;
      outline-color: currentcolor;
      color: var(--notice-accent);
      background: none;
      text-align: start;
      cursor: pointer;
    }

    .toast-message {
      padding: 0 18px 14px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionToastComponent extends BaseToastComponent {
  private readonly action = viewChild.required<ElementRef<HTMLElement>>('action');
  /** The action follows this element in the order of the Tab key. */
  private predecessor?: HTMLElement;

  constructor() {
    super();
    this.options.update(options => ({ ...options, tapToDismiss: false }));
  }

  act() {
    if (this.state() === 'removed') return;
    this.toastPackage.triggerAction();
    this.toastPackage.toastRef.manualClose();
  }

  /** For a place that keeps the focus to itself: the first Tab there leads to the action, and the next one on. */
  takeTab(event: Event) {
    this.predecessor ??= event.target as HTMLElement;
    if (event.target !== this.predecessor || this.state() === 'removed') return;
    event.preventDefault();
    this.action().nativeElement.focus();
  }

  override delayedHideToast() {
    if (!this.hasFocus()) super.delayedHideToast();
  }

  override remove() {
    this.giveFocusBack();
    super.remove();
  }

  protected onFocus({ relatedTarget }: FocusEvent) {
    if (relatedTarget instanceof HTMLElement) this.predecessor ??= relatedTarget;
    this.stickAround();
  }

  protected giveFocusBack() {
    if (this.hasFocus()) this.predecessor?.focus();
  }

  protected stepBack(event: Event) {
    if (this.predecessor) event.preventDefault();
    this.giveFocusBack();
  }

  private hasFocus() {
    return document.activeElement === this.action().nativeElement;
  }
}
