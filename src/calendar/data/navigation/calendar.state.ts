import { Injectable } from '@angular/core';
import { Action, State, type StateContext, StateToken, createPropertySelectors } from '@ngxs/store';
import { ChangeSearchTerm } from './calendar.actions';

interface CalendarStateModel {
  searchTerm: string;
}

const CALENDAR_STATE = new StateToken<CalendarStateModel>('calendarState');

@State<CalendarStateModel>({ name: CALENDAR_STATE, defaults: { searchTerm: '' } })
@Injectable()
export class CalendarState {
  static readonly searchTerm = createPropertySelectors<CalendarStateModel>(CALENDAR_STATE).searchTerm;

  @Action(ChangeSearchTerm)
  setSearchTerm({ patchState }: StateContext<CalendarStateModel>, { searchTerm }: ChangeSearchTerm) {
    patchState({ searchTerm });
  }
}
