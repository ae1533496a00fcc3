import { Directive, computed, inject, linkedSignal, signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import type { MatBottomSheetRef } from '@angular/material/bottom-sheet';
import type { MatCheckboxChange } from '@angular/material/checkbox';
import { select } from '@ngxs/store';
import { debounceTime, filter, lastValueFrom } from 'rxjs';
import { AccessFormState } from './access-form.state';
import { AccessLevel } from './access-level';
import type { AssignPopupData } from './assign-popup-data';
import type { AssignPopupRow, LabelRow } from './assign-popup-row';
import { AssignPopupHelper } from './assign-popup.helper';
import { AssignPopupSelectors } from './assign-popup.selectors';
import { type Choice, type Listed, assignResult, emptyChoice, shareResult } from './choice';
import {
  type ChoiceRules,
  areAllChosen,
  changeLevel,
  isLocked,
  startChoice,
  toggleAll,
  toggleGroup,
  toggleMember,
} from './choosing';
import type { GroupTile } from './group-tile';
import { withUnlistedMembers } from './unlisted-members';
import { closeOnlyBy } from '~/core/dialogs/close-only-by';
import { UnsavedChangesDialogService } from '~/core/dialogs/unsaved-changes-dialog.service';
import { AssigneeRowKind } from '~/core/enums/people';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import type { Assign } from '~/core/models/assign';
import type { DatatableFilterValue } from '~/core/models/datatable-filter-value';
import { LibraryFileSharing } from '~/core/models/library-file-sharing';
import type { MemberTileModel } from '~/core/models/member-tile-model';
import { SearchModel } from '~/core/models/search-model';
import { AllTeamsState } from '~/core/session/all-teams.state';
import { BaseComponent } from '~/core/store/base.component';
import type { LoadStatus } from '~/core/store/load-status';

/** A sheet in which people and groups are found and chosen; `zel-assign-frame` shows it. */
@Directive({ host: { class: 'assign-sheet', '[class.mobile]': 'isMobile()' } })
export abstract class BaseAssignPopup extends BaseComponent {
  private readonly unsavedChanges = inject(UnsavedChangesDialogService);

  readonly isMobile = select(PlatformSelectors.isMobile);
  readonly rowCount = select(AssignPopupSelectors.rowCount);
  readonly data = signal<AssignPopupData>({});
  readonly choice = signal(emptyChoice);
  readonly listed = computed(() => this.applySearchFilter());
  readonly rows = computed(() => this.arrangeAll());
  readonly showCheckMark = computed(() => this.data().showCheckMark ?? true);
  readonly selectedCount = computed(() => this.calculateSelectedCount());
  readonly isAllSelected = linkedSignal(() => this.checkAllSelected());
  readonly searchFormControl = new FormControl('', { nonNullable: true });
  readonly searchModel = signal(new SearchModel());
  readonly isSearchFocused = signal(false);
  /** Of what there is to choose from, for a sheet that opens before it knows that. */
  readonly status = signal<LoadStatus>('loaded');

  protected readonly currentAccessLevel = select(AccessFormState.accessLevel);
  protected readonly groupsFromAllPrograms = select(AllTeamsState.groups);
  /** Something has been changed. */
  protected readonly canSave = signal(false);
  /** Milliseconds without typing before a search begins. */
  protected readonly delay: number = 500;

  private readonly expandedLabels = signal<Partial<Record<LabelRow['type'], boolean>>>({});
  private readonly rules = computed<ChoiceRules>(() => ({
    accessLevel: this.currentAccessLevel() ?? AccessLevel.View,
    isAssignedLocked: !!this.data().assigned,
    isMultipleChoiceNotAllowed: this.data().isMultipleChoiceNotAllowed,
    groupsFromAllPrograms: this.groupsFromAllPrograms(),
  }));

  constructor() {
    super();
    this.subscriptions.push(
      this.searchFormControl.valueChanges
        .pipe(
          debounceTime(this.delay),
          filter(term => term !== this.searchModel().query),
        )
        .subscribe(term => this.onSearchTermChange(term)),
    );
  }

  /** Closes the sheet; without a result nothing was saved. */
  protected abstract dismiss(result?: unknown): void;

  /** Fetches the tiles that are still to come. A sheet may set its `status` itself. */
  reload() {
    const { later, ...data } = this.data();
    if (!later) return;
    this.status.set('loading');
    this.subscriptions.push(
      later.subscribe({
        next: tiles => {
          this.initData({ ...data, ...tiles });
          this.status.set('loaded');
        },
        error: () => this.status.set('failed'),
        // Its request has made way for another one.
        complete: () => this.status.update(status => (status === 'loading' ? 'failed' : status)),
      }),
    );
  }

  async onClose() {
    if (await this.checkUnsavedChanges().catch(() => false)) this.dismiss();
  }

  /** Without a change a sheet may always close; with one, when the person wants to lose it. */
  async checkUnsavedChanges() {
    if (!this.canSave()) return true;
    return !!(await lastValueFrom(this.unsavedChanges.showUnsavedChangesDialog(), { defaultValue: undefined }));
  }

  protected followOutsideTaps(sheet: MatBottomSheetRef) {
    closeOnlyBy(sheet, () => this.onClose());
  }

  /** Shows these tiles, with what has been chosen so far. */
  protected initData(data: AssignPopupData | null) {
    this.data.set(data ?? {});
    this.choice.update(choice => startChoice(choice, this.data()));
    if (this.data().later) this.reload();
  }

  onSearchTermChange(query: string) {
    this.searchFormControl.setValue(query, { emitEvent: false });
    this.searchModel.update(model => new SearchModel({ ...model, query }));
  }

  onFilterChange(value: DatatableFilterValue | null) {
    if (value) this.searchModel.update(model => new SearchModel({ ...model, filter: value.items }));
  }

  onSearchFocus() {
    this.isSearchFocused.set(true);
  }

  onSearchBlur() {
    this.isSearchFocused.set(false);
  }

  onToggle({ type, expanded }: LabelRow) {
    this.expandedLabels.update(labels => ({ ...labels, [type]: !expanded }));
  }

  selectGroup(group: GroupTile) {
    if (!this.data().isChangeSelectionNotAllowed) this.choose(toggleGroup(this.choice(), group, this.rules()));
  }

  selectMember(member: MemberTileModel) {
    if (!this.data().isChangeSelectionNotAllowed) this.choose(toggleMember(this.choice(), member, this.rules()));
  }

  toggleSelectAll({ checked }: MatCheckboxChange) {
    this.choose(toggleAll(this.choice(), this.listed(), checked, this.rules()));
    this.isAllSelected.set(checked);
  }

  /** The member carries the new level already. */
  onChangeAccess(member: MemberTileModel) {
    this.choose(changeLevel(this.choice(), member, member.accessLevel!, this.rules()));
  }

  isLocked(tile: MemberTileModel | GroupTile) {
    return isLocked(tile, this.rules());
  }

  protected applySearchFilter(): Listed {
    const { allMembers, allGroups } = this.choice();
    return {
      members: AssignPopupHelper.membersFilter(allMembers, this.searchModel()),
      groups: AssignPopupHelper.groupsFilter(allGroups, this.searchModel()),
    };
  }

  protected arrangeAll(): AssignPopupRow[] {
    const { groups, members } = this.listed();
    const rows: AssignPopupRow[] = [];
    if (groups.length) {
      const lines = this.arrange(groups).map(rowModels => ({ type: AssigneeRowKind.Groups as const, rowModels }));
      rows.push(this.label(AssigneeRowKind.GroupLabel, !members.length), ...lines);
    }
    if (members.length) {
      const lines = this.arrange(members).map(rowModels => ({ type: AssigneeRowKind.Members as const, rowModels }));
      rows.push(this.label(AssigneeRowKind.MemberLabel, true), ...lines);
    }
    return rows;
  }

  protected calculateSelectedCount() {
    return this.choice().selectedUserIds.size;
  }

  protected checkAllSelected() {
    return areAllChosen(this.choice(), this.listed(), this.rules());
  }

  protected prepareResult() {
    return this.withUnlisted(assignResult(this.choice()), this.data().shown);
  }

  protected sharedResult() {
    const { editAccess, viewAccess } = shareResult(this.choice());
    const { shownSharing } = this.data();
    return new LibraryFileSharing({
      editAccess: this.withUnlisted(editAccess, shownSharing?.editAccess),
      viewAccess: this.withUnlisted(viewAccess, shownSharing?.viewAccess),
    });
  }

  readonly descBuilder = (details: string[]) => details.join(' ');

  trackByIndex(index: number) {
    return index;
  }

  private withUnlisted(chosen: Assign, shown: Partial<Assign> | null | undefined) {
    const { allMembers, allGroups } = this.choice();
    const listedIds = new Set(allMembers.map(({ id }) => id));
    return withUnlistedMembers(chosen, shown ?? {}, { listedIds, groups: allGroups });
  }

  /** Cuts tiles into lines. */
  private arrange<T>(tiles: readonly T[]) {
    const rowCount = this.rowCount();
    const count = Math.ceil(tiles.length / rowCount);
    return Array.from({ length: count }, (_, line) => tiles.slice(line * rowCount, (line + 1) * rowCount));
  }

  private choose(choice: Choice) {
    this.choice.set(choice);
    this.canSave.set(true);
  }

  /** Only a phone has a button to open a section again. */
  private label(type: LabelRow['type'], isOpenAtFirst: boolean): LabelRow {
    return { type, expanded: !this.isMobile() || (this.expandedLabels()[type] ?? isOpenAtFirst) };
  }
}
