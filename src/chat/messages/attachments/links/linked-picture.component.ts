import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** A picture from anywhere on the web, in a space that doesn't depend on whether it comes. */
@Component({
  selector: 'zel-linked-picture',
  imports: [MatIcon],
  template: `
    @if (isBroken()) {
      <mat-icon>broken_image</mat-icon>
    } @else {
      <img loading="lazy" decoding="async" [alt]="alt()" [src]="address()" (error)="isBroken.set(true)" />
    }
  `,
  styles: `
    @use '../cards';

    :host {
      position: relative;
      display: grid;
      place-items: center;
      overflow: hidden;
      background: var(--hover);
      color: var(--ink-soft);
      cursor: pointer;
    }

    img {
      @include cards.filling(var(--fit, cover));

      color: transparent;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinkedPictureComponent {
  readonly address = input.required<string>();
  readonly alt = input('');

  protected readonly isBroken = linkedSignal({ source: this.address, computation: () => false });
}
