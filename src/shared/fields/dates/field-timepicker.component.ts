import { ActiveDescendantKeyManager } from '@angular/cdk/a11y';
import { CdkConnectedOverlay } from '@angular/cdk/overlay';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { ErrorStateMatcher, MatOption } from '@angular/material/core';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import dayjs, { type Dayjs } from './dayjs';
import { nearestInterval, readTime, splitDayByIntervals } from './time-list';
import { BaseInputField } from '~/shared/fields/base-input-field';

const dropdownOptionHeight = 40;

/** Its value is a time on the day on which it was chosen, or null. */
@Component({
  selector: 'zel-field-timepicker',
  imports: [
    CdkConnectedOverlay,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MatOption,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './field-timepicker.component.html',
  styleUrls: ['../field.scss', './field-timepicker.component.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldTimepickerComponent extends BaseInputField {
  private readonly defaultMatcher = inject(ErrorStateMatcher);
  private readonly language = toSignal(inject(TranslateService).onLangChange);

  /** Without it, a text that can't be read becomes the current time. */
  readonly isNullableTime = input(false, { transform: booleanAttribute });
  /** The list begins half an hour later, and tells how long after it each time is. */
  readonly startTime = input<Dayjs | null>();
  /** The list stops before it. */
  readonly endTime = input<Dayjs | null>();
  /** Names the field where it has no label. */
  readonly placeholder = input('');
  readonly minsText = input('');
  readonly hrText = input('');
  readonly hrsText = input('');

  declare value: Dayjs | null;
  protected readonly inputControl = new FormControl('', { nonNullable: true });
  /** The text in the input is wrong when the form's value is. */
  protected readonly matcher: ErrorStateMatcher = {
    isErrorState: (_, form) => (this.errorStateMatcher() ?? this.defaultMatcher).isErrorState(this.control, form),
  };

  private readonly isDropdownShown = signal(false);
  /** Whoever looks at another window comes back to the same text, and asks for no list. */
  private isWindowLeft = false;
  protected readonly timeIntervals = computed(() => {
    this.language();
    return splitDayByIntervals({
      startTime: this.startTime(),
      endTime: this.endTime(),
      minsText: this.minsText(),
      hrText: this.hrText(),
      hrsText: this.hrsText(),
    });
  });
  protected readonly isListShown = computed(() => this.isDropdownShown() && this.timeIntervals().length > 0);

  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  private readonly options = viewChildren(MatOption);
  private readonly rows = viewChildren<MatOption, ElementRef<HTMLElement>>(MatOption, { read: ElementRef });
  private readonly keyManager = new ActiveDescendantKeyManager(this.options, inject(Injector));
  protected readonly activeOption = toSignal(this.keyManager.change.pipe(map(() => this.keyManager.activeItem)));

  constructor() {
    super();
    effect(() => {
      if (this.language()) this.writeValue(this.value);
    });
  }

  override writeValue(time: Dayjs | null) {
    super.writeValue(time);
    this.showTime();
  }

  override setDisabledState(isDisabled: boolean) {
    super.setDisabledState(isDisabled);
    if (isDisabled) this.inputControl.disable();
    else this.inputControl.enable();
  }

  protected showMenu() {
    if (this.isWindowLeft) return;
    this.showList();
    this.focus.emit();
  }

  protected showList() {
    this.isDropdownShown.set(true);
  }

  protected hideList() {
    this.isDropdownShown.set(false);
    this.keyManager.setActiveItem(-1);
  }

  /** The input keeps the focus while the list is used. */
  protected preventDropdownHide(event: MouseEvent) {
    event.preventDefault();
  }

  /** Typing goes on from what the list had to offer. */
  protected onInput() {
    this.showList();
    this.keyManager.setActiveItem(-1);
    this.scrollToNearest();
  }

  protected onTimeIntervalChange(text: string) {
    this.inputControl.setValue(text);
    this.dropdownTrigger();
  }

  protected dropdownTrigger() {
    this.hideList();
    this.complementValue();
  }

  protected onBlur({ target }: FocusEvent) {
    this.isWindowLeft = document.activeElement === target;
    if (this.isWindowLeft) return this.hideList();
    this.dropdownTrigger();
    this.onTouched();
    this.blur.emit();
  }

  protected onKeydown(event: KeyboardEvent) {
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') this.walkList(event);
    else if (event.key === 'Enter') this.confirm(event);
  }

  protected scrollToNearest() {
    this.list()?.nativeElement.scrollTo({ top: this.nearestIndex() * dropdownOptionHeight });
  }

  private walkList(event: KeyboardEvent) {
    if (!this.isListShown()) this.showList();
    else if (this.activeOption()) this.keyManager.onKeydown(event);
    else this.keyManager.setActiveItem(this.nearestIndex());
    this.rows()[this.keyManager.activeItemIndex ?? -1]?.nativeElement.scrollIntoView({ block: 'nearest' });
    event.preventDefault();
  }

  /** Without an option of the list, Enter may send the form: its value must be complete by then. */
  private confirm(event: KeyboardEvent) {
    const option = this.activeOption();
    if (!option) return this.dropdownTrigger();
    event.preventDefault();
    this.onTimeIntervalChange(option.value);
  }

  /** Makes a time of what the input says. */
  private complementValue() {
    const time = readTime(this.inputControl.value) ?? (this.isNullableTime() ? null : dayjs().startOf('minute'));
    if (this.isSameValue(time)) return this.showTime();
    this.writeValue(time);
    this.onChange(time);
  }

  /** Only the time of day counts: the day may come from elsewhere. */
  private isSameValue(time: Dayjs | null) {
    return time && this.value ? time.format('HH:mm') === this.value.format('HH:mm') : !time === !this.value;
  }

  /** A date keeps the language in which it was made. */
  private showTime() {
    this.inputControl.setValue(this.value ? this.value.locale(dayjs.locale()).format('LT') : '');
  }

  private nearestIndex() {
    const time = readTime(this.inputControl.value) ?? dayjs();
    const last = this.timeIntervals().length - 1;
    return Math.max(0, Math.min(last, nearestInterval(time, this.startTime())));
  }
}
