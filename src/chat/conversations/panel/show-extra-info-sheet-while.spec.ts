import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { Actions, ofActionDispatched, provideStore } from '@ngxs/store';
import { Subject } from 'rxjs';
import { showExtraInfoSheetWhile } from './show-extra-info-sheet-while';
import { CloseSidenav } from '~/chat/data/chat-layout.actions';

class FakeSheet {
  readonly instance = { closeSideNav: new Subject<void>() };
  readonly dismissed = new Subject<void>();
  readonly dismiss = vi.fn();
  readonly afterDismissed = () => this.dismissed;
}

function setUp(openSheet: FakeSheet | null) {
  const sheet = new FakeSheet();
  const sheets = { _openedBottomSheetRef: openSheet, open: vi.fn(() => sheet) };
  TestBed.configureTestingModule({ providers: [provideStore([]), { provide: MatBottomSheet, useValue: sheets }] });
  const onPanelClosed = vi.fn();
  TestBed.inject(Actions).pipe(ofActionDispatched(CloseSidenav)).subscribe(onPanelClosed);
  const isWanted = signal(true);
  const data = signal({ isChatPrivate: false, systemMessageUsers: [], systemMessageSidenavTitle: '' });
  TestBed.runInInjectionContext(() => showExtraInfoSheetWhile(isWanted, data));
  TestBed.tick();
  const closePanel = () => {
    isWanted.set(false);
    TestBed.tick();
  };
  return { sheet, sheets, onPanelClosed, closePanel };
}

it('dismissing the bottom sheet with a chat’s information counts as closing the information', () => {
  const { sheet, onPanelClosed } = setUp(null);
  sheet.dismissed.next();
  expect(onPanelClosed).toHaveBeenCalledOnce();
});

it('closing a chat’s information also dismisses the bottom sheet that shows the information', () => {
  const { sheet, closePanel } = setUp(null);
  closePanel();
  expect(sheet.dismiss).toHaveBeenCalledOnce();
});

it('the chat’s information panel doesn’t replace or dismiss another open bottom sheet', () => {
  const otherSheet = new FakeSheet();
  const { sheets, closePanel } = setUp(otherSheet);
  closePanel();
  expect(sheets.open).not.toHaveBeenCalled();
  expect(otherSheet.dismiss).not.toHaveBeenCalled();
});
