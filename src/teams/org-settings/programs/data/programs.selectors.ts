import { createSelector } from '@ngxs/store';
import { ProgramsState } from './programs.state';
import { DatatableFilterValue } from '~/core/models/datatable-filter-value';

export class ProgramsSelectors {
  static readonly isLoading = ProgramsState.isLoading;
  static readonly hasFailed = ProgramsState.hasLoadingFailed;
  static readonly programs = ProgramsState.programs;
  static readonly search = ProgramsState.search;
  static readonly selectedIds = ProgramsState.selectedIds;
  static readonly systemProgramId = ProgramsState.systemProgramId;

  static readonly filter = createSelector(
    [ProgramsState.search],
    ({ statuses = [] }) => new DatatableFilterValue({ defaultItems: statuses }),
  );

  static readonly canDelete = createSelector(
    [ProgramsState.selectedIds, ProgramsState.systemProgramId],
    (ids, systemProgramId) => ids.length > 0 && ids.every(id => id !== systemProgramId),
  );

  static readonly selectedPrograms = createSelector(
    [ProgramsState.programs, ProgramsState.selectedIds],
    (programs, ids) => programs.filter(({ id }) => ids.includes(id)),
  );
}
