import { ChangeDetectionStrategy, Component } from '@angular/core';

/** The frame around a file that has no neighbours. */
@Component({
  selector: 'zel-lightbox-single',
  template: '<ng-content />',
  styles: `
    :host {
      --arrow-room: 12px;

      display: flex;
      height: 100%;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LightboxSingleComponent {}
