import { OVERLAY_DEFAULT_CONFIG } from '@angular/cdk/overlay';
import { TestBed } from '@angular/core/testing';
import { MAT_BOTTOM_SHEET_DEFAULT_OPTIONS } from '@angular/material/bottom-sheet';
import './overlay-defaults';

it('gives overlays and sheets their defaults without a provider', () => {
  expect(TestBed.inject(OVERLAY_DEFAULT_CONFIG)).toEqual({ usePopover: false });
  expect(TestBed.inject(MAT_BOTTOM_SHEET_DEFAULT_OPTIONS)).toMatchObject({ autoFocus: 'dialog', hasBackdrop: true });
});
