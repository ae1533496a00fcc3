import { AriaDescriber } from '@angular/cdk/a11y';
import { Directive, ElementRef, type OnDestroy, booleanAttribute, inject, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { showsWhole } from './shows-whole';
import { AppConstants } from '~/core/build/app-constants';
import { TooltipConstants } from '~/core/enums/layout';
import { BrowserHelper } from '~/core/helpers/browser.helper';

/** Screen readers get the whole text from the element itself. */
const noDescriber: Pick<AriaDescriber, 'describe' | 'removeDescription'> = {
  describe: () => {},
  removeDescription: () => {},
};

/** The name of a picture, or the whole of a text where it is cut short. Touches belong to the list around it. */
@Directive({
  selector: '[zelTitleTooltip]',
  exportAs: 'zelTitleTooltip',
  // eslint-disable-next-line @angular-eslint/no-inputs-metadata-property -- a second name for an inherited input
  inputs: ['message: zelTitleTooltip'],
  providers: [{ provide: AriaDescriber, useValue: noDescriber }],
})
export class TitleTooltipDirective extends MatTooltip implements OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private wait?: ReturnType<typeof setTimeout>;

  /** It says more than the element, and so shows also where that can be read. */
  readonly tellsMore = input(false, { transform: booleanAttribute });

  constructor() {
    super();
    this.tooltipClass = 'zel-tooltip';
    this.showDelay = TooltipConstants.showDelay;
    this.touchGestures = AppConstants.isNative || BrowserHelper.isTouchDevice() ? 'off' : 'auto';
  }

  /** The kit builds its overlay first and waits then: each name that scrolls under the pointer would restyle the page. */
  override show(delay = this.showDelay, origin?: { x: number; y: number }) {
    clearTimeout(this.wait);
    this.wait = setTimeout(() => this.isNeeded() && super.show(0, origin), delay);
  }

  override hide(delay?: number) {
    clearTimeout(this.wait);
    super.hide(delay);
  }

  override ngOnDestroy() {
    clearTimeout(this.wait);
    super.ngOnDestroy();
  }

  private isNeeded() {
    return this.element.isConnected && (this.tellsMore() || !showsWhole(this.element, this.message));
  }
}
