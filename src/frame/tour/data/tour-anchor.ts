import type { ConnectedPosition } from '@angular/cdk/overlay';
import type { Type } from '@angular/core';

/** A step of the guided tour: a card that shows once beside the element that carries it. */
export interface TourAnchor {
  /** Unique in the client, and the key under which the step is kept as seen. */
  anchorName: string;
  /** Loads the card. */
  component: () => Promise<Type<unknown>>;
  /** The step that has to be seen first. */
  after?: string;
  /** Left open, the card hangs below the element's start. */
  position?: ConnectedPosition;
  /** Filled in by the directive. */
  anchorTarget?: HTMLElement;
}
