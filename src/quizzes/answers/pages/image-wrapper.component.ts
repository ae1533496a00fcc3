import { ChangeDetectionStrategy, Component, ViewEncapsulation } from '@angular/core';

/** Frames a picture, whatever its size. */
@Component({
  selector: 'zel-image-wrapper',
  template: '<ng-content />',
  styles: `
    zel-image-wrapper {
      display: grid;
      place-content: center;
      place-items: center;
      height: 200px;
      overflow: hidden;

      > * {
        max-width: 100%;
        max-height: 130px;
      }
    }
  `,
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageWrapperComponent {}
