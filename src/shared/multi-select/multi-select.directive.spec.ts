import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MultiSelectDirective } from './multi-select.directive';

@Component({
  imports: [MultiSelectDirective],
  template: `
    <div multi-select [configuration]="{ scrollContainerSelector: 'div', containers: [] }">
      <button type="button" (click)="clicks.set(clicks() + 1)">Entry</button>
    </div>
  `,
})
class Host {
  readonly clicks = signal(0);
}

it('after a selection rectangle, only the click that ends it is ignored, even if timers are late', async () => {
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(500);
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(500);
  const fixture = TestBed.createComponent(Host);
  await fixture.whenStable();
  const button: HTMLElement = fixture.nativeElement.querySelector('button');
  const sendPointerEvent = (type: string, clientX: number) =>
    button.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerType: 'mouse', clientX, clientY: 10 }));

  sendPointerEvent('pointerdown', 10);
  sendPointerEvent('pointermove', 90);
  sendPointerEvent('pointerup', 90);
  button.click();
  expect(fixture.componentInstance.clicks()).toBe(0);

  sendPointerEvent('pointerdown', 90);
  sendPointerEvent('pointerup', 90);
  button.click();
  expect(fixture.componentInstance.clicks()).toBe(1);
});
