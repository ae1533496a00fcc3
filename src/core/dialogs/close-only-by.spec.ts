import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { closeOnlyBy } from './close-only-by';
import { closeTopLayer } from './close-top-layer';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class SheetComponent {}

it('a sheet does what its Cancel does, but not while it slides away', () => {
  const sheet = TestBed.inject(MatBottomSheet).open(SheetComponent);
  const cancel = vi.fn();
  closeOnlyBy(sheet, cancel);
  closeTopLayer();
  sheet.dismiss();
  closeTopLayer();
  expect(cancel).toHaveBeenCalledTimes(1);
});
