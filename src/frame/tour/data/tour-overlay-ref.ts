import type { OverlayRef } from '@angular/cdk/overlay';
import { InjectionToken } from '@angular/core';

/** The layer that shows a guide card; detaching it closes the card. */
export const TOUR_OVERLAY_REF = new InjectionToken<OverlayRef>('TOUR_OVERLAY_REF');
