import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The frame of a board's tile. */
@Component({
  selector: 'zel-feature-tile',
  template: '<ng-content />',
  styles: `
    :host {
      position: relative;
      flex: none;
      width: min(215px, 50% - 12px);
      height: 174px;
      margin: 0 12px 10px 0;
      border-radius: var(--radius);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FeatureTileComponent {}
