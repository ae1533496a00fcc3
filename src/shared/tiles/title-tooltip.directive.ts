import { AriaDescriber } from '@angular/cdk/a11y';
import { Directive, inject } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { AppConstants } from '~/core/build/app-constants';
import { TooltipConstants } from '~/core/enums/layout';
import { BrowserHelper } from '~/core/helpers/browser.helper';

/** Screen readers get the whole text from the element itself. */
const noDescriber: Pick<AriaDescriber, 'describe' | 'removeDescription'> = {
  describe: () => {},
  removeDescription: () => {},
};

/** The whole of a text that may be cut short. Touches belong to the list around it. */
@Directive({
  selector: '[zelTitleTooltip]',
  hostDirectives: [{ directive: MatTooltip, inputs: ['matTooltip: zelTitleTooltip', 'matTooltipPosition'] }],
  providers: [{ provide: AriaDescriber, useValue: noDescriber }],
})
export class TitleTooltipDirective {
  constructor() {
    const tooltip = inject(MatTooltip);
    tooltip.tooltipClass = 'zel-tooltip';
    tooltip.showDelay = TooltipConstants.showDelay;
    tooltip.touchGestures = AppConstants.isNative || BrowserHelper.isTouchDevice() ? 'off' : 'auto';
  }
}
