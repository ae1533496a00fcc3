import { Injectable, inject } from '@angular/core';
import { Action, State, type StateContext, Store, createPropertySelectors } from '@ngxs/store';
import { tap } from 'rxjs';
import {
  type CalendarEventDetailsLayoutStateModel,
  EVENT_DETAILS_LAYOUT_STATE,
} from './calendar-event-details-layout.token';
import * as EventDetailsActions from './calendar-event-details.actions';
import { CalendarEventDetailsStep } from './calendar-event-details.enums';
import { OpenEventDetailsPage } from '../events/calendar-events.actions';
import { CALENDAR_EVENT_STATE } from '../open-event/calendar-event.token';

type Context = StateContext<CalendarEventDetailsLayoutStateModel>;

const { Details, Edit, Assigned, Itinerary, ItineraryAssigned } = CalendarEventDetailsStep;
const slice = createPropertySelectors<CalendarEventDetailsLayoutStateModel>(EVENT_DETAILS_LAYOUT_STATE);

/** From the editor's first step the way leads back to the details, which load anew. */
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

  @Action(EventDetailsActions.SetEventDetailsData)
  setEvent({ patchState }: Context, { eventId, eventStartTime }: EventDetailsActions.SetEventDetailsData) {
    patchState({ eventId, eventStartTime });
  }

  @Action(EventDetailsActions.ChangeEventDetailsStep)
  goTo({ patchState }: Context, { step }: EventDetailsActions.ChangeEventDetailsStep) {
    patchState({ activeStep: step });
  }

  @Action(EventDetailsActions.PreviousEventDetailsStep)
  goBack({ getState, patchState, dispatch }: Context) {
    const { activeStep } = getState();
    if (activeStep === Edit) return dispatch(new EventDetailsActions.ReturnOnDetailsStep());
    if (activeStep !== Details) patchState({ activeStep: previousSteps[activeStep] });
    return;
  }

  /** The editor may hold one of the event's sub-events. */
  @Action(EventDetailsActions.ReturnOnDetailsStep)
  returnToDetails({ getState, patchState, dispatch }: Context) {
    const { eventId, eventStartTime } = getState();
    const { calendarEvent, startTime } = this.store.selectSnapshot(CALENDAR_EVENT_STATE);
    if (calendarEvent?.id !== eventId || startTime !== eventStartTime) {
      return dispatch(new EventDetailsActions.LoadDefaultEventDate());
    }
    patchState({ activeStep: Details });
    return;
  }

  @Action(EventDetailsActions.LoadDefaultEventDate, { cancelUncompleted: true })
  loadEvent({ getState, patchState, dispatch }: Context) {
    const { eventId, eventStartTime } = getState();
    if (!eventId || !eventStartTime) return;
    return dispatch(new OpenEventDetailsPage(eventId, eventStartTime)).pipe(
      tap(() => getState().eventId && patchState({ activeStep: Details })),
    );
  }

  @Action(EventDetailsActions.ClearEventDetails)
  clear({ setState }: Context) {
    setState({ activeStep: Details, eventId: null, eventStartTime: null });
  }
}
