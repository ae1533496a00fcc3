import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  type OnInit,
  ViewEncapsulation,
  inject,
  input,
  output,
  runInInjectionContext,
} from '@angular/core';
import { MAT_BOTTOM_SHEET_DATA, MatBottomSheet, MatBottomSheetRef } from '@angular/material/bottom-sheet';
import { TranslateService } from '@ngx-translate/core';
import { AddItineraryEvent, UpdateEditingItineraryEvent } from '../../data/open-event/calendar-event.actions';
import { CalendarEventSelectors } from '../../data/open-event/calendar-event.selectors';
import { CALENDAR_EVENT_STATE } from '../../data/open-event/calendar-event.token';
import { getAssignData } from '../assign/event-assign-data';
import { ExternalUserAssignBottomSheetComponent } from '../assign/external-user-assign-bottom-sheet.component';
import { EventForm } from '../data/event-form';
import { EditEventBaseComponent } from '../form/edit-event-base.component';
import { closeOnlyBy } from '~/core/dialogs/close-only-by';
import { nameSheet } from '~/core/dialogs/name-sheet';
import { UnsavedChangesDialogService } from '~/core/dialogs/unsaved-changes-dialog.service';
import type { CalendarEventType } from '~/core/enums/calendar';
import { CalendarEvent } from '~/core/models/calendar-event';
import { BaseHaveChanges } from '~/shared/page-bases/base-have-changes';

export interface SubEventSheetData {
  /** That of the event to whose schedule it belongs. */
  type: CalendarEventType;
}

/** Makes a sub-event, which is sent with the event that is open in the editor. */
@Component({
  selector: 'edit-event-sheet',
  imports: [EditEventBaseComponent],
  template: `
    <edit-event-base
      [editor]="editor"
      [isEditEvent]="true"
      (assignUsers)="onAssignUsers()"
      (back)="onBack()"
      (save)="onSave()"
    />
  `,
  styleUrl: './edit-event-sheet.component.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditEventSheetComponent extends BaseHaveChanges implements OnInit {
  private readonly injector = inject(Injector);
  private readonly sheet = inject<MatBottomSheetRef<EditEventSheetComponent>>(MatBottomSheetRef, { optional: true });
  private readonly sheetData = inject<SubEventSheetData>(MAT_BOTTOM_SHEET_DATA, { optional: true });
  private readonly sheets = inject(MatBottomSheet);
  private readonly translate = inject(TranslateService);
  private readonly unsavedChanges = inject(UnsavedChangesDialogService);

  /** Placed in a sheet, it tells by its outputs what it would otherwise open. */
  readonly isWithoutRouting = input(false);
  readonly calendarEventType = input<CalendarEventType>();

  readonly back = output();
  /** Whether guests may be invited. */
  readonly changeAssign = output<boolean>();

  protected editor!: EventForm;
  /** Also while it slides away it can be pressed. */
  private isClosed = false;

  /** The page's guard asks before Back leads away from both. */
  static open(sheets: MatBottomSheet, data: SubEventSheetData) {
    return sheets.open(EditEventSheetComponent, { data, panelClass: 'zel-bottom-sheet', closeOnNavigation: false });
  }

  ngOnInit() {
    const held = this.store.selectSnapshot(CalendarEventSelectors.editingItineraryEvent);
    const type = this.isWithoutRouting() ? this.calendarEventType() : this.sheetData?.type;
    const event = new CalendarEvent({ ...held, type: held?.type ?? type });
    const { model: parent } = this.store.selectSnapshot(CALENDAR_EVENT_STATE).eventForm;
    runInInjectionContext(this.injector, () => {
      this.editor = new EventForm({ event, series: event, isDuplicate: false }, parent?.startDate);
      if (!this.isWithoutRouting()) nameSheet('aria-label', this.translate.instant('CALENDAR.CREATE_SUB_EVENT'));
    });
    // It comes back from the choice of its people.
    if (event.startTime) this.editor.form.markAsDirty();
    if (!this.isWithoutRouting()) closeOnlyBy(this.sheet!, () => this.onBack());
  }

  override haveChanges() {
    return !this.isClosed && this.editor.form.dirty;
  }

  /** It shows in the schedule; the server hears of it with its event. */
  protected onSave() {
    const { calendarId } = this.store.selectSnapshot(CALENDAR_EVENT_STATE);
    const event = new CalendarEvent({ ...this.editor.compileData(), calendarId });
    this.close([new AddItineraryEvent(event)]);
  }

  onBack() {
    this.unsavedChanges.unlessKept(this.haveChanges()).subscribe(() => this.close());
  }

  /** That sheet takes the place of this one, which then opens anew. */
  protected onAssignUsers() {
    const showExternalUsers = !!this.editor.eventForm.value.isEnabledVideoCalls;
    this.store.dispatch(new UpdateEditingItineraryEvent(this.editor.compileData()));
    if (this.isWithoutRouting()) {
      this.changeAssign.emit(showExternalUsers);
      return;
    }
    const data = getAssignData(this.store, CalendarEventSelectors.itineraryAssignData, showExternalUsers);
    ExternalUserAssignBottomSheetComponent.open(this.sheets, data);
  }

  private close(actions: object[] = []) {
    if (this.isClosed) return;
    this.isClosed = true;
    this.store.dispatch([new UpdateEditingItineraryEvent(null), ...actions]);
    if (this.isWithoutRouting()) this.back.emit();
    else this.sheet!.dismiss();
  }
}
