import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  Injector,
  inject,
  input,
  output,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatBottomSheet } from '@angular/material/bottom-sheet';
import { TranslateService } from '@ngx-translate/core';
import { ofActionDispatched, ofActionSuccessful } from '@ngxs/store';
import { type Observable, filter, of, switchMap, tap } from 'rxjs';
import { injectSeriesQuestion } from '../../dialogs/series-question';
import { EventCreation } from '../../data/events/event-creation';
import { showInCalendar } from '../../data/navigation/show-in-calendar';
import * as CalendarEventActions from '../../data/open-event/calendar-event.actions';
import { CalendarEventSelectors } from '../../data/open-event/calendar-event.selectors';
import type { EventAssignResult } from '../../data/open-event/event-assign-result';
import type { ItineraryEvent } from '../../data/open-event/itinerary-event';
import type { SeriesPart } from '../../data/series-part';
import { getAssignData } from '../assign/event-assign-data';
import { ExternalUserAssignBottomSheetComponent } from '../assign/external-user-assign-bottom-sheet.component';
import type { EventEdit } from '../data/event-draft';
import { EventForm } from '../data/event-form';
import { type SaveWay, findSaveWays, saveActions } from '../data/event-save';
import { type EventPeople, EventSavingService } from '../data/event-saving.service';
import { StoredEventService } from '../data/stored-event.service';
import { EditEventBaseComponent } from '../form/edit-event-base.component';
import { EditEventSheetComponent } from '../sub-event/edit-event-sheet.component';
import type { CalendarEventType } from '~/core/enums/calendar';
import { oneAtATime } from '~/core/helpers/one-at-a-time';
import { CalendarEvent } from '~/core/models/calendar-event';
import { isRunning } from '~/core/store/is-running';
import { AssignBottomSheetDismissed } from '~/shared/assign/assign-bottom-sheet.actions';
import { LoadFailureComponent } from '~/shared/load-failure/load-failure.component';
import { LoadingRowsComponent } from '~/shared/load-failure/loading-rows.component';
import { BaseHaveChanges } from '~/shared/page-bases/base-have-changes';
import { keepPageWork } from '~/shared/page-bases/keep-page-work';
import { UnsavedChangesGuard } from '~/shared/page-bases/unsaved-changes.guard';
import { ToolbarEditComponent } from '~/shared/toolbars/toolbar-edit.component';

/** An event as it was being written when its page went without a question. */
interface EventWork extends Pick<EventEdit, 'event' | 'series'> {
  /** Whom it was for when it was opened: a save is for what was changed since. */
  people: EventPeople;
  form: ReturnType<EventForm['read']>;
  chosen: EventPeople;
  subEvents: CalendarEvent[];
}

/** Makes an event, or changes one: of a series a single date, a date and those after it, or all. */
@Component({
  selector: 'edit-event-page',
  imports: [EditEventBaseComponent, LoadFailureComponent, LoadingRowsComponent, ToolbarEditComponent],
  templateUrl: './edit-event-page.component.html',
  styles: `
    :host {
      display: block;
      height: 100%;
    }
  `,
  providers: [EventSavingService, UnsavedChangesGuard],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditEventPageComponent extends BaseHaveChanges {
  private readonly askForPart = injectSeriesQuestion();
  private readonly destroyRef = inject(DestroyRef);
  private readonly guard = inject(UnsavedChangesGuard);
  private readonly injector = inject(Injector);
  private readonly saving = inject(EventSavingService);
  private readonly sheets = inject(MatBottomSheet);
  private readonly stored = inject(StoredEventService);
  private readonly translate = inject(TranslateService);

  /** Placed in a sheet, it tells by its outputs what it would otherwise open. */
  readonly isWithoutRouting = input(false);

  readonly back = output();
  /** Whether guests may be invited. */
  readonly changeAssign = output<boolean>();
  readonly addItinerary = output<CalendarEventType>();
  readonly viewInCalendar = output();

  protected readonly isDuplicate = this.store.selectSnapshot(CalendarEventSelectors.isDuplicate);
  private readonly takeUnsaved = keepPageWork(this, this.findPlace(), () => this.readWork());
  private readonly unsaved = this.takeUnsaved();
  /** As it was when the page opened: what others do to it since must not reach the form. */
  protected readonly event = this.unsaved
    ? new CalendarEvent(this.unsaved.event)
    : this.store.selectSnapshot(CalendarEventSelectors.calendarEvent);
  protected readonly isEditEvent = !!(this.event.id || this.event.remoteId);
  protected readonly editor = signal<EventForm | undefined>(undefined);
  protected readonly hasFailed = signal(false);

  protected readonly onSave = oneAtATime(() => {
    const { form, eventForm } = this.editor()!;
    if (form.invalid) return;
    const edit = this.editor()!.edit();
    // Until the server has said yes; a copy may be saved as it was opened.
    form.markAsDirty();
    return this.chooseWay(findSaveWays(edit)).pipe(
      takeUntilDestroyed(this.destroyRef),
      switchMap(way => this.saving.save(way, edit, eventForm.getRawValue().calendar!)),
      // The page may have gone while it was saving, with its work kept.
      tap(() => this.takeUnsaved()),
      filter(() => this.isWithoutRouting() && !this.destroyRef.destroyed),
      tap(() => this.back.emit()),
    );
  });

  override readonly isSaving = isRunning(...saveActions);

  constructor() {
    super();
    if (!this.unsaved) inject(EventCreation).begin();
    this.followActions();
    this.open();
    this.destroyRef.onDestroy(() => this.clear());
  }

  /** A sub-event that waits for its people has no editor meanwhile. */
  override haveChanges() {
    return (
      !!this.editor()?.form.dirty ||
      !!this.store.selectSnapshot(CalendarEventSelectors.editingItineraryEvent)?.startTime
    );
  }

  protected open() {
    const { unsaved } = this;
    this.hasFailed.set(false);
    (unsaved ? of(unsaved.series) : this.stored.findSeries(this.event))
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({ next: series => this.show(series), error: () => this.hasFailed.set(true) });
  }

  /** The route's guard asks about unsaved changes; a sheet has none. */
  onBack() {
    if (this.isWithoutRouting()) this.unlessKept(() => this.back.emit());
    else this.store.dispatch(new CalendarEventActions.NavigateBack());
  }

  protected onGoToItinerary(event: ItineraryEvent) {
    if (!this.isWithoutRouting()) {
      this.store.dispatch(showInCalendar(event));
      return;
    }
    this.unlessKept(() => {
      this.store.dispatch(showInCalendar(event));
      this.viewInCalendar.emit();
    });
  }

  protected onAssignUsers() {
    const showExternalUsers = !!this.editor()!.eventForm.value.isEnabledVideoCalls;
    if (this.isWithoutRouting()) {
      this.changeAssign.emit(showExternalUsers);
      return;
    }
    const data = getAssignData(this.store, CalendarEventSelectors.assignData, showExternalUsers);
    ExternalUserAssignBottomSheetComponent.open(this.sheets, data)
      .pipe(filter(result => !!result))
      .subscribe(result => this.store.dispatch(new CalendarEventActions.UpdateAssignedUsers(result)));
  }

  protected onAddItinerary() {
    this.store.dispatch(new CalendarEventActions.UpdateEditingItineraryEvent(new CalendarEvent()));
    this.openSubEvent();
  }

  private show(series: EventEdit['series']) {
    const { event, isDuplicate } = this;
    const editor = runInInjectionContext(this.injector, () => new EventForm({ event, series, isDuplicate }));
    this.editor.set(editor);
    if (this.unsaved) this.restore(editor, this.unsaved);
  }

  private restore(editor: EventForm, { form, people, chosen, subEvents }: EventWork) {
    const { assign, externalUsers = [] } = chosen;
    const { groupIds = [], personIds = [] } = assign ?? {};
    editor.restore(form);
    this.saving.people = people;
    this.store.dispatch([
      new CalendarEventActions.UpdateAssignedUsers({ groupIds, personIds, externalUsers }),
      ...subEvents.map(event => new CalendarEventActions.AddItineraryEvent(new CalendarEvent(event))),
    ]);
  }

  private readWork(): EventWork {
    const editor = this.editor()!;
    const { event, series } = editor.edit();
    return {
      event,
      series,
      people: this.saving.people,
      form: editor.read(),
      chosen: this.saving.readChosen(),
      subEvents: this.store.selectSnapshot(CalendarEventSelectors.newItineraryEvents),
    };
  }

  /** The same after the event was moved. A copy has no id yet. */
  private findPlace() {
    const event = this.store.selectSnapshot(CalendarEventSelectors.calendarEvent);
    const { id, recurrenceEventId, remoteId, title = '', startTime, originalStartTime = 0 } = event;
    const name = recurrenceEventId || id || remoteId || title;
    const [way, date] = this.isDuplicate ? ['duplicate', startTime] : ['edit', originalStartTime];
    return `calendar/${way}/${name}/${date}`;
  }

  private followActions() {
    const { AddItineraryEvent, UpdateAssignedUsers } = CalendarEventActions;
    const { CreateCalendarEvent, UpdateCalendarEvent, UpdateOccurrenceCalendarEvent } = CalendarEventActions;
    const changes = ofActionSuccessful(AddItineraryEvent, UpdateAssignedUsers);
    const saves = ofActionDispatched(CreateCalendarEvent, UpdateCalendarEvent, UpdateOccurrenceCalendarEvent);
    this.actions$.pipe(changes, takeUntilDestroyed()).subscribe(() => this.editor()?.form.markAsDirty());
    // The server has said yes, and what comes next may lead away from here. A page that was left may have saved too.
    this.actions$
      .pipe(
        saves,
        filter(() => this.onSave.isRunning()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.editor()?.form.markAsPristine());
    this.actions$
      .pipe(ofActionSuccessful(AssignBottomSheetDismissed), takeUntilDestroyed())
      .subscribe(({ result }) => this.returnToSubEvent(result as EventAssignResult | null));
  }

  private chooseWay(ways: SaveWay | SeriesPart[]): Observable<SaveWay> {
    if (!Array.isArray(ways)) return of(ways);
    const title = this.translate.instant('CALENDAR.RECURRING_TITLE_UPDATE');
    const message = this.translate.instant('CALENDAR.RECCURING_EVENT_UPDATE');
    const secondMessage = this.translate.instant('CALENDAR.DATES_BECOME_ALIKE');
    return this.askForPart({ title, message, secondMessage }, ways);
  }

  /** Its sheet has given way to that for its people. */
  private returnToSubEvent(people: EventAssignResult | null) {
    if (!this.store.selectSnapshot(CalendarEventSelectors.editingItineraryEvent)) return;
    if (people) this.store.dispatch(new CalendarEventActions.UpdateAssignedUsersForEditingItineraryEvent(people));
    if (!this.isWithoutRouting()) this.openSubEvent();
  }

  private openSubEvent() {
    const type = this.editor()!.eventForm.value.type!;
    if (this.isWithoutRouting()) this.addItinerary.emit(type);
    else EditEventSheetComponent.open(this.sheets, { type });
  }

  private unlessKept(leave: () => void) {
    this.guard
      .canDeactivate(this)
      .pipe(filter(Boolean), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => {
        this.editor()?.form.markAsPristine();
        leave();
      });
  }

  private clear() {
    this.store.dispatch(new CalendarEventActions.UpdateEditingItineraryEvent(null));
    if (this.isWithoutRouting()) return;
    this.sheets.dismiss();
    this.store.dispatch(new CalendarEventActions.ClearItineraryEvents());
  }
}
