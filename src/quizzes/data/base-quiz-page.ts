import { Directive } from '@angular/core';
import { select } from '@ngxs/store';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import { BaseHaveChanges } from '~/shared/page-bases/base-have-changes';

/** A page about one quiz. */
@Directive()
export abstract class BaseQuizPage extends BaseHaveChanges {
  protected readonly isPageMode = true;
  protected readonly isMobile = select(PlatformSelectors.isMobile);
}
