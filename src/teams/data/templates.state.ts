import { Injectable, inject } from '@angular/core';
import { Action, Selector, State, type StateContext } from '@ngxs/store';
import { tap } from 'rxjs';
import { TemplateApiService } from './template-api.service';
import type { TemplateListItem } from './template-list-item';
import * as TemplatesActions from './templates.actions';
import { SortHelper } from '~/core/helpers/sort.helper';

export interface TemplatesStateModel {
  templates: TemplateListItem[];
}

@State<TemplatesStateModel>({ name: 'templatesState', defaults: { templates: [] } })
@Injectable()
export class TemplatesState {
  private readonly api = inject(TemplateApiService);

  @Selector()
  static templates({ templates }: TemplatesStateModel) {
    return [...templates].sort(SortHelper.compareByNameFn);
  }

  @Action(TemplatesActions.LoadTemplates, { cancelUncompleted: true })
  load({ patchState }: StateContext<TemplatesStateModel>, { payload }: TemplatesActions.LoadTemplates) {
    return this.api.getTemplates(payload).pipe(tap(templates => patchState({ templates: templates ?? [] })));
  }
}
