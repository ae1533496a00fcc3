import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { filter, switchMap } from 'rxjs';
import {
  type CalendarEventDetailsLayoutStateModel,
  EVENT_DETAILS_LAYOUT_STATE,
} from './calendar-event-details-layout.token';
import * as CalendarEventDetailsActions from './calendar-event-details.actions';
import { CalendarEventDetailsStep } from './calendar-event-details.enums';
import { OpenEventDetailsPage } from '../events/calendar-events.actions';
import { CALENDAR_EVENT_STATE } from '../open-event/calendar-event.token';

type Context = StateContext<CalendarEventDetailsLayoutStateModel>;

const { Details, Edit, Assigned, Itinerary, ItineraryAssigned } = CalendarEventDetailsStep;
const slice = createPropertySelectors<CalendarEventDetailsLayoutStateModel>(EVENT_DETAILS_LAYOUT_STATE);

/** Which step the Back button opens. For example, it leads from `Assigned` back to `Edit`. */
const previousSteps = { [Assigned]: Edit, [Itinerary]: Edit, [ItineraryAssigned]: Itinerary };

@State<CalendarEventDetailsLayoutStateModel>({
  name: EVENT_DETAILS_LAYOUT_STATE,
  defaults: { activeStep: Details, eventId: null, eventStartTime: null },
})
@Injectable()
export class CalendarEventDetailsLayoutState {
  static readonly activeStep = slice.activeStep;
  static readonly eventId = slice.eventId;
  static readonly eventStartTime = slice.eventStartTime;

  private readonly store = inject(Store);

  @Action(CalendarEventDetailsActions.SetEventDetailsData)
  setEventOfSheet(
    { patchState }: Context,
    { eventId, eventStartTime }: CalendarEventDetailsActions.SetEventDetailsData,
  ) {
    patchState({ eventId, eventStartTime });
  }

  @Action(CalendarEventDetailsActions.ChangeEventDetailsStep)
  openStep({ getState, patchState }: Context, { step }: CalendarEventDetailsActions.ChangeEventDetailsStep) {
    // Do nothing if the user has closed the details while the event was loading.
    if (getState().eventId) patchState({ activeStep: step });
  }

  @Action(CalendarEventDetailsActions.PreviousEventDetailsStep)
  returnToPreviousStep({ getState, patchState, dispatch }: Context) {
    const { activeStep } = getState();
    if (activeStep === Edit) return dispatch(new CalendarEventDetailsActions.ReturnOnDetailsStep());
    if (activeStep !== Details) patchState({ activeStep: previousSteps[activeStep] });
    return;
  }

  /**
   * Returns from the editor to the event's details. If the store now contains another event, for example a sub-event
   * that the user has edited, first loads the event of the details again.
   */
  @Action(CalendarEventDetailsActions.ReturnOnDetailsStep)
  returnToDetails({ getState, patchState, dispatch }: Context) {
    const { eventId, eventStartTime } = getState();
    const { calendarEvent, startTime } = this.store.selectSnapshot(CALENDAR_EVENT_STATE);
    if (calendarEvent?.id !== eventId || startTime !== eventStartTime) {
      return dispatch(new CalendarEventDetailsActions.LoadDefaultEventDate());
    }
    patchState({ activeStep: Details });
    return;
  }

  @Action(CalendarEventDetailsActions.LoadDefaultEventDate, { cancelUncompleted: true })
  loadEventOfSheet({ getState, dispatch }: Context) {
    const { activeStep, eventId, eventStartTime } = getState();
    if (!eventId || !eventStartTime) return;
    return dispatch(new OpenEventDetailsPage(eventId, eventStartTime)).pipe(
      // Stay in the editor if the user has opened it while the event was loading.
      filter(() => getState().activeStep === activeStep),
      switchMap(() => {
        const isGone = !this.store.selectSnapshot(CALENDAR_EVENT_STATE).calendarEvent;
        return dispatch(
          isGone
            ? new CalendarEventDetailsActions.ClearEventDetails()
            : new CalendarEventDetailsActions.ChangeEventDetailsStep(Details),
        );
      }),
    );
  }

  @Action(CalendarEventDetailsActions.ClearEventDetails)
  closeSheet({ setState }: Context) {
    setState({ activeStep: Details, eventId: null, eventStartTime: null });
  }
}
