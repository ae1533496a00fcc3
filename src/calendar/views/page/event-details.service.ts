import { DestroyRef, Injectable, computed, effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { Actions, Store, dispatch, ofActionDispatched, select } from '@ngxs/store';
import { switchMap, tap } from 'rxjs';
import { touchesPeriod } from '../../data/calendar-periods';
import { CalendarSelectors } from '../../data/calendar.selectors';
import { CalendarSyncSelectors } from '../../data/calendars/calendar-sync.selectors';
import {
  CalendarCloseEventDetailsSidenav,
  ChangeSelectedCalendarEvent,
  ClearTargetEvent,
} from '../../data/events/calendar-events.actions';
import { CalendarEventsSelectors } from '../../data/events/calendar-events.selectors';
import { createDeletion } from '../../data/events/event-deletion';
import { EventTurn } from '../../data/events/event-turn';
import { isSameDate, isSameEvent } from '../../data/events/is-same-date';
import { createImportedDeletion } from '../../data/imported/imported-deletion';
import {
  CalendarGoogleEventsSelectors,
  CalendarOutlookEventsSelectors,
} from '../../data/imported/imported-events.selectors';
import { CalendarViewSelectors } from '../../data/navigation/calendar-view.selectors';
import { EventEditorService } from '../../data/open-event/event-editor.service';
import { CalendarEventDetailBottomSheetComponent } from '../../details/panel/calendar-event-detail-bottom-sheet.component';
import { injectEventDeletionQuestion } from '../../dialogs/event-deletion-question';
import { OpenFeatureConversation } from '~/chat/data/chat.actions';
import { showSheetWhile } from '~/core/dialogs/show-sheet-while';
import { CalendarType } from '~/core/enums/calendar';
import { FeatureKind } from '~/core/enums/features';
import { oneAtATime } from '~/core/helpers/one-at-a-time';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import type { Calendar } from '~/core/models/calendar';
import type { CalendarEvent } from '~/core/models/calendar-event';
import { SharedViewModel } from '~/core/models/shared-view-model';
import { TimeZoneSelectors } from '~/core/session/time-zone.selectors';

/** The details of the selected event, beside the grid or in a phone's sheet, and what their buttons do. */
@Injectable()
export class EventDetailsService {
  private readonly askWhatGoes = injectEventDeletionQuestion();
  private readonly editor = inject(EventEditorService);
  private readonly sheets = inject(MatBottomSheet);
  private readonly store = inject(Store);
  private readonly turn = inject(EventTurn);

  private readonly selected = select(CalendarEventsSelectors.selectedCalendarEvent);
  private readonly isMobile = select(PlatformSelectors.isMobile);
  private readonly ownEvents = select(CalendarSelectors.filteredEventsExt);
  private readonly googleEvents = select(CalendarGoogleEventsSelectors.googleEventsExt);
  private readonly outlookEvents = select(CalendarOutlookEventsSelectors.outlookEventsExt);
  private readonly shownPeriod = select(CalendarViewSelectors.shownPeriod);
  /** For an event that has gone: one that was pressed since still opens. */
  private readonly deselect = dispatch(ChangeSelectedCalendarEvent);

  readonly isOpen = computed(() => !!this.selected());
  readonly delete = oneAtATime(() => {
    const { event, calendar } = this.held();
    const deleted = this.selected();
    if (!event || !calendar || !deleted) return;
    return this.askWhatGoes(event).pipe(
      switchMap(part => {
        if (calendar.calendarType !== CalendarType.System) {
          return this.store.dispatch(createImportedDeletion(event, part, calendar));
        }
        const rows = this.store.selectSnapshot(CalendarEventsSelectors.events);
        const timeZones = this.store.selectSnapshot(TimeZoneSelectors.timeZones);
        return this.store.dispatch(createDeletion(event, part, rows, timeZones));
      }),
      tap(() => {
        const selected = this.selected();
        if (selected && isSameDate(selected, deleted)) this.deselect(null);
      }),
    );
  });

  constructor() {
    // An event that was opened elsewhere, or is about to be, is none of this page's.
    this.turn.close();
    this.deselect(null);
    showSheetWhile(
      () => this.isOpen() && this.isMobile(),
      () => this.openSheet(),
    );
    effect(() => {
      if (this.isOpen() && !this.isInGrid()) untracked(() => this.deselect(null));
    });
    inject(Actions)
      .pipe(ofActionDispatched(CalendarCloseEventDetailsSidenav), takeUntilDestroyed())
      .subscribe(() => this.deselect(null));
    inject(DestroyRef).onDestroy(() => this.close());
  }

  close() {
    this.turn.close();
    this.store.dispatch([new ChangeSelectedCalendarEvent(null), new ClearTargetEvent()]);
  }

  edit() {
    const { event, calendar } = this.held();
    if (event && calendar) this.editor.edit(event, calendar);
  }

  openConversation({ id: featureId, title }: CalendarEvent, isCall: boolean) {
    if (!isCall && this.isMobile()) this.close();
    const conversation = new SharedViewModel({ featureId, featureType: FeatureKind.Calendar, title });
    this.store.dispatch(new OpenFeatureConversation(conversation, FeatureKind.Calendar, isCall, isCall));
  }

  /** The event on its selected date, with its calendar. */
  private held(): { event?: CalendarEvent | null; calendar?: Calendar } {
    const event = this.store.selectSnapshot(CalendarSelectors.calendarEvent);
    const calendars = this.store.selectSnapshot(CalendarSyncSelectors.allCalendars);
    return { event, calendar: calendars.find(({ id }) => id === event?.calendarId) };
  }

  /** A search leaves the details open, another period or a hidden calendar doesn't. */
  private isInGrid() {
    const selected = this.selected()!;
    if (!touchesPeriod(selected, this.shownPeriod())) return false;
    return selected.remoteId
      ? [...this.googleEvents(), ...this.outlookEvents()].some(event => isSameDate(event, selected))
      : this.ownEvents().some(event => isSameEvent(event, selected));
  }

  private openSheet() {
    const sheet = CalendarEventDetailBottomSheetComponent.open(this.sheets);
    sheet.instance.close.subscribe(() => this.close());
    sheet.instance.delete.subscribe(() => this.delete());
    sheet.instance.edit.subscribe(() => this.edit());
    sheet.instance.joinCall.subscribe(event => this.openConversation(event, true));
    sheet.instance.startChat.subscribe(event => this.openConversation(event, false));
    // The person may also have tapped beside it.
    const showing = sheet.afterDismissed().subscribe(() => this.close());
    showing.add(() => sheet.dismiss());
    return showing;
  }
}
