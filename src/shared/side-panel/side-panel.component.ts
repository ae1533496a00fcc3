import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  Injector,
  afterNextRender,
  effect,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { select } from '@ngxs/store';
import { PlatformSelectors } from '~/core/layout/platform.selectors';

/** Its content, with the part marked `panel` beside it. On a phone the panel covers the rest. */
@Component({
  selector: 'zel-side-panel',
  imports: [MatDrawer, MatDrawerContainer, MatDrawerContent],
  template: `
    <mat-drawer-container [hasBackdrop]="false">
      <mat-drawer
        class="info-sidenav"
        position="end"
        autoFocus="dialog"
        disableClose
        [class.covering]="isMobile()"
        [class.open]="opened()"
        [class.page-layer]="opened() && isMobile()"
        [mode]="isMobile() ? 'over' : 'side'"
        [opened]="opened()"
        (document:keydown.escape)="closeByKey($event)"
      >
        <div
          #panel
          class="panel"
          role="region"
          tabindex="-1"
          [attr.aria-label]="label()"
          (focusin)="rememberOpener($event)"
        >
          <ng-content select="[panel]" />
        </div>
      </mat-drawer>
      <mat-drawer-content [inert]="opened() && isMobile()"><ng-content /></mat-drawer-content>
    </mat-drawer-container>
  `,
  styles: `
    :host {
      display: block;
      flex: 1;
      min-height: 0;
    }

    // The closed panel waits beyond the edge, where it must not be scrolled to.
    mat-drawer-container {
      height: 100%;
      overflow: clip;
      background: var(--sheet);
    }

    mat-drawer-content {
      container-type: inline-size;
    }

    mat-drawer {
      --mat-sidenav-container-shape: 0;
      --mat-sidenav-container-divider-color: var(--hairline);

      width: 320px;
      color: var(--ink);

      &.covering {
        width: 100%;
      }
    }

    // The kit shows it later, when it begins to slide; only what is visible can take the focus.
    mat-drawer.info-sidenav.open {
      visibility: inherit;
    }

    .panel {
      height: 100%;
      outline: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SidePanelComponent {
  private readonly injector = inject(Injector);
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');

  readonly opened = input.required<boolean>();
  /** What a screen reader calls the panel. */
  readonly label = input.required<string>();
  readonly close = output();

  protected readonly isMobile = select(PlatformSelectors.isMobile);

  private opener: HTMLElement | null = null;

  constructor() {
    effect(() => (this.opened() ? this.takeFocus() : this.giveFocusBack()));
  }

  /** On a phone nothing else can have the focus, and the panel may have lost it. */
  protected closeByKey(event: Event) {
    const isMeant = this.isMobile() || this.panel().nativeElement.contains(event.target as Node);
    if (this.opened() && isMeant && !event.defaultPrevented) this.close.emit();
  }

  /** The kit would wait for the slide to end, and lose the way back with the button that closes the panel. */
  private takeFocus() {
    this.opener = document.activeElement as HTMLElement | null;
    afterNextRender(() => this.panel().nativeElement.focus({ preventScroll: true }), { injector: this.injector });
  }

  /** Something else may be shown in the open panel: whoever comes from there goes back there. */
  protected rememberOpener({ relatedTarget }: FocusEvent) {
    const isOutside = relatedTarget instanceof HTMLElement && !this.panel().nativeElement.contains(relatedTarget);
    if (isOutside) this.opener = relatedTarget;
  }

  /** Whoever has moved on is left alone. */
  private giveFocusBack() {
    const { opener } = this;
    this.opener = null;
    if (!opener) return;
    const focus = () => {
      const { activeElement, body } = document;
      if (activeElement === body || this.panel().nativeElement.contains(activeElement)) opener.focus();
    };
    afterNextRender(focus, { injector: this.injector });
  }
}
