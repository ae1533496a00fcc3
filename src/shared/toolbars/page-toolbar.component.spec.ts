import { TestBed } from '@angular/core/testing';
import { PageToolbarComponent } from './page-toolbar.component';
import { LayoutState } from '~/core/layout/layout.state';
import { setUpSessionStore } from '~/testing/session-store';

it('the toolbar’s checkbox is unchecked again after a click if the page doesn’t accept the change', async () => {
  setUpSessionStore([LayoutState]);
  const fixture = TestBed.createComponent(PageToolbarComponent);
  fixture.componentRef.setInput('checkboxLabel', 'Default');
  await fixture.whenStable();
  const checkbox: HTMLInputElement = fixture.nativeElement.querySelector('input[type=checkbox]');
  checkbox.click();
  await fixture.whenStable();
  expect(checkbox.checked).toBe(false);
});
