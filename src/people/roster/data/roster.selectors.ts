import { createPropertySelectors, createSelector } from '@ngxs/store';
import { ROSTER_STATE, type RosterStateModel } from './roster.token';
import { BuildConfiguration } from '~/core/build/build-configuration';
import { isRosterListEmpty } from '~/frame/data/is-roster-list-empty';

const slice = createPropertySelectors<RosterStateModel>(ROSTER_STATE);

export class RosterSelectors {
  static readonly persons = slice.persons;
  static readonly activeGridItem = slice.activeGridItem;
  static readonly changedPersons = slice.changedPersons;
  static readonly editMode = slice.editMode;
  static readonly sortOptions = slice.sortOptions;

  static readonly inRosterPersons = createSelector([slice.persons], persons => persons.filter(row => row.inRoster));
  static readonly activeItemPersonId = createSelector([slice.activeGridItem], row => row?.personId);
  static readonly showEmptyState = createSelector([ROSTER_STATE], roster => isRosterListEmpty(roster));
  static readonly allPersonsInRosterFlag = createSelector([slice.persons], rows => rows.every(row => row.inRoster));

  static readonly canDownload = createSelector(
    [],
    () => BuildConfiguration.targetPlatform === 'web' && BuildConfiguration.flavour === 'web',
  );
}
