import { signal } from '@angular/core';
import type { CardMove } from './notification-container.component';

/** A card let go beyond it, in px, is dismissed. */
const slideThreshold = 104;
const slideBackTime = 300;

/** Moves the card that a finger drags sideways. */
export class CardSwipe {
  readonly slideId = signal<number | null>(null);
  readonly swipeEnd = signal(true);
  readonly canDismiss = signal(false);
  readonly isDismissLabelStartShow = signal(false);
  /** Letting go of a card clicks on it too. */
  clickDisabled = false;
  private slideBack?: ReturnType<typeof setTimeout>;

  move({ event, id, card }: CardMove) {
    if (event.direction !== 'panleft' && event.direction !== 'panright') return;
    clearTimeout(this.slideBack);
    this.clickDisabled = true;
    this.swipeEnd.set(false);
    this.slideId.set(id);
    const offset = offsetOf(card);
    this.canDismiss.set(isFarEnough(offset));
    this.isDismissLabelStartShow.set(offset > 0);
    card.style.translate = `${event.deltaX}px`;
  }

  /** Lets the card slide back; tells whether it had been moved far enough to be dismissed. */
  end(card: HTMLElement) {
    const offset = offsetOf(card);
    this.swipeEnd.set(true);
    card.style.translate = '0px';
    this.slideBack = setTimeout(() => {
      this.slideId.set(null);
      this.clickDisabled = false;
    }, slideBackTime);
    return isFarEnough(offset);
  }
}

function offsetOf(card: HTMLElement) {
  return parseFloat(card.style.translate) || 0;
}

function isFarEnough(offset: number) {
  return Math.abs(offset) > slideThreshold;
}
