import type { ConnectedPosition } from '@angular/cdk/overlay';
import type { PressLocation } from '~/chat/messages/shared/long-press.directive';

type Box = Pick<DOMRect, 'left' | 'top' | 'height'>;

/** Above this line of the window lie the header and the toolbar. */
const ceiling = 112;
const lift = 32;

export function overlayWidthFor(showMenu: boolean) {
  return showMenu ? 190 : 160;
}

/** Over the upper edge of a message, at its sender's side. */
export class ReactionOverlayPositions {
  static getOwnPositions(message: Box) {
    return at('end', -overlayWidthFor(true), this.getOptimizedYOffset(message));
  }

  static getForeignPositions(message: Box) {
    return at('start', 0, this.getOptimizedYOffset(message));
  }

  /** Of the menu button alone: beside an own message, where there is room, so that it hides no “Not sent” above. */
  static getMenuPositions(message: Box): ConnectedPosition[] {
    const [beside] = at('start', 0, Math.max(ceiling - message.top, 0));
    const [above] = at('end', 0, this.getOptimizedYOffset(message));
    return [beside, above].map(position => ({ ...position, overlayX: 'end' }));
  }

  static getOptimizedYOffset({ top }: Box) {
    return Math.max(ceiling - top, -lift);
  }
}

/** Centred on the finger, as far as the window allows. */
export class LongPressOverlayPositions {
  static getPositions(message: Box, { x, y }: PressLocation, showMenu: boolean, windowWidth: number) {
    return at('start', this.getX(message, x, overlayWidthFor(showMenu), windowWidth), this.getY(message, y));
  }

  private static getX({ left }: Box, x: number, width: number, windowWidth: number) {
    return Math.min(Math.max(x - width / 2, -left), windowWidth - left - width);
  }

  private static getY({ top, height }: Box, y: number) {
    if (top + y < ceiling) return ceiling - top;
    if (height >= 2 * lift) return y;
    return top < ceiling + lift ? lift : -lift;
  }
}

function at(originX: 'start' | 'end', offsetX: number, offsetY: number): ConnectedPosition[] {
  return [{ originX, originY: 'top', overlayX: 'start', overlayY: 'top', offsetX, offsetY }];
}
