import type { OverlayRef } from '@angular/cdk/overlay';
import { InjectionToken } from '@angular/core';

/** The overlay that shows a card of the guided tour. Detaching the overlay closes the card. */
export const TOUR_OVERLAY_REF = new InjectionToken<OverlayRef>('TOUR_OVERLAY_REF');
