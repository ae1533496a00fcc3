import { createSelector } from '@ngxs/store';
import { TemplatesState } from './templates.state';

export class TemplatesSelectors {
  static readonly templates = TemplatesState.templates;
  static readonly template = TemplatesState.template;

  static readonly activeTemplates = createSelector([TemplatesState.templates], templates =>
    templates.filter(({ isFaded }) => !isFaded),
  );

  /** Id of the default template. Undefined if it is private, because new teams can only use public templates. */
  static readonly defaultId = createSelector(
    [TemplatesSelectors.activeTemplates],
    templates => templates.find(({ isDefault }) => isDefault)?.id,
  );
}
