import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { EmojiClickEventDetail } from 'emoji-picker-element/shared.js';
import { Failures } from '~/core/api/failures';

export interface EmojiEvent {
  emoji: { id?: string; native: string };
}

/** In pixels, with the button. */
const pickerHeight = 370;
const hideDelay = 1000;
/** Many fonts draw "relaxed" as a plain letter. */
const relaxed = /^\u263a\ufe0f?$/;
const smiling = '\u{1f60a}';

/** The emoji button of the message field. Its picker opens under a resting pointer, and by keyboard. */
@Component({
  selector: 'zel-emoji',
  imports: [MatIcon, TranslatePipe],
  templateUrl: './emoji-panel.component.html',
  styleUrl: './emoji-panel.component.scss',
  host: {
    '(mouseenter)': 'onPointerEnter()',
    '(mouseleave)': 'onPointerLeave()',
    '(click)': 'onClick($event)',
    '(focusout)': 'onFocusOut($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmojiPanelComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly translate = inject(TranslateService);
  private readonly failures = inject(Failures);

  readonly headerHeight = input(0);
  /** For a field in a scrolling list: the picker keeps clear of the scroll bar, and minds no header. */
  readonly disablePositionCalculation = input(false);
  readonly addEmoji = output<EmojiEvent>();

  protected readonly isShown = signal(false);
  protected readonly position = signal({ top: 0, left: 0, isBelow: false });

  private readonly button = viewChild.required<ElementRef<HTMLElement>>('button');
  private readonly popup = viewChild<ElementRef<HTMLElement>>('popup');
  private pendingHide?: ReturnType<typeof setTimeout>;
  private isOpenedByKey = false;
  private isUnderPointer = false;

  constructor() {
    effect(onCleanup => {
      const popup = this.popup()?.nativeElement;
      if (!popup) return;
      const closing = new AbortController();
      onCleanup(() => closing.abort());
      untracked(() => this.open(popup, closing.signal));
    });
    inject(DestroyRef).onDestroy(() => this.cancelHide());
  }

  /** Only hurries a hide that is pending. */
  hideEmojis() {
    if (this.pendingHide) this.hide();
  }

  protected onPointerEnter() {
    this.isUnderPointer = true;
    this.show();
  }

  protected show(isByKey = false) {
    this.place();
    this.cancelHide();
    this.isOpenedByKey = isByKey;
    this.isShown.set(true);
  }

  /** The picker is not taken from somebody who is typing a search. */
  protected onPointerLeave() {
    this.isUnderPointer = false;
    if (!this.hasFocusInPicker()) this.pendingHide ??= setTimeout(() => this.hide(), hideDelay);
  }

  protected onButtonClick({ detail }: MouseEvent) {
    const isByKey = detail === 0;
    if (isByKey && this.isShown()) this.hide();
    else this.show(isByKey);
  }

  protected onClick(event: MouseEvent) {
    event.stopPropagation();
    if (event.target === this.popup()?.nativeElement) this.hide();
  }

  protected onFocusOut({ relatedTarget }: FocusEvent) {
    if (this.host.contains(relatedTarget as Node | null) || this.isUnderPointer) return;
    // Later, since the focus also leaves a picker that is being taken off the page.
    queueMicrotask(() => this.hide());
  }

  private async open(popup: HTMLElement, signal: AbortSignal) {
    addEventListener('resize', () => this.place(), { signal });
    addEventListener('keydown', event => this.closeByEscape(event), { signal, capture: true });
    try {
      const { createPicker } = await import('./create-picker');
      if (signal.aborted) return;
      const picker = createPicker(this.translate.getCurrentLang());
      picker.addEventListener('emoji-click', ({ detail }) => signal.aborted || this.pick(detail));
      popup.append(picker);
      // In the top layer no scrolling list around the field can cut it off.
      popup.showPopover();
      if (this.isOpenedByKey) requestAnimationFrame(() => picker.shadowRoot?.querySelector('input')?.focus());
    } catch (failure) {
      this.hide();
      this.failures.tell(failure, 'CHAT.COMPOSER.EMOJI_FAILED', { keyWins: true });
    }
  }

  private pick({ emoji, unicode }: EmojiClickEventDetail) {
    if (!unicode) return;
    this.addEmoji.emit({ emoji: { id: emoji.shortcodes?.[0], native: relaxed.test(unicode) ? smiling : unicode } });
  }

  private closeByEscape(event: KeyboardEvent) {
    if (event.key !== 'Escape' || event.isComposing) return;
    event.stopPropagation();
    if (this.hasFocusInPicker()) this.button().nativeElement.focus();
    this.hide();
  }

  private place() {
    const { top, left } = this.host.getBoundingClientRect();
    const header = this.disablePositionCalculation() ? 0 : this.headerHeight();
    const isBelow = top - header <= pickerHeight && innerHeight - top >= pickerHeight;
    this.position.set({ top, left, isBelow });
  }

  private hasFocusInPicker() {
    return !!this.popup()?.nativeElement.contains(document.activeElement);
  }

  private hide() {
    this.cancelHide();
    this.isShown.set(false);
  }

  private cancelHide() {
    clearTimeout(this.pendingHide);
    this.pendingHide = undefined;
  }
}
