import { createSelector } from '@ngxs/store';
import { TemplatesManagementState } from './templates-management.state';
import { TemplatesState } from '~/teams/data/templates.state';

export interface FilterOption {
  name: 'Public' | 'Private';
  selected: boolean;
}

export interface SecondaryMenuItem {
  id: number;
  name: string;
  isFaded: boolean;
  extraClass: 'default' | '';
}

const { showPublic, showPrivate } = TemplatesManagementState;

export class TemplatesPageSelectors {
  static readonly templates = createSelector(
    [TemplatesState.templates, showPublic, showPrivate],
    (templates, isPublic, isPrivate) =>
      isPublic === isPrivate ? templates : templates.filter(({ isFaded }) => !!isFaded === isPrivate),
  );

  static readonly templateItems = createSelector([TemplatesPageSelectors.templates], templates =>
    templates.map(({ id, name, isFaded, isDefault }): SecondaryMenuItem => ({
      id,
      name,
      isFaded,
      extraClass: isDefault ? 'default' : '',
    })),
  );

  static readonly filter = createSelector([showPublic, showPrivate], (isPublic, isPrivate): FilterOption[] => [
    { name: 'Public', selected: isPublic },
    { name: 'Private', selected: isPrivate },
  ]);
}
