import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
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
        role="region"
        autoFocus="dialog"
        disableClose
        [attr.aria-label]="label()"
        [class.covering]="isMobile()"
        [mode]="isMobile() ? 'over' : 'side'"
        [opened]="opened()"
        (keydown.escape)="close.emit()"
      >
        <ng-content select="[panel]" />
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
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SidePanelComponent {
  readonly opened = input.required<boolean>();
  /** What a screen reader calls the panel. */
  readonly label = input.required<string>();
  readonly close = output();

  protected readonly isMobile = select(PlatformSelectors.isMobile);
}
