import {
  DestroyRef,
  Directive,
  type ElementRef,
  Injector,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, Store, ofActionSuccessful, select } from '@ngxs/store';
import { NEVER, type Observable, filter } from 'rxjs';
import { HistoryPaging } from '../shared/history-paging';
import type { RowSettings } from '../shared/history-row.component';
import type { MentionedPerson } from '../shared/mention-cards.directive';
import { UpdateNumberOfMaxVisibleMessages } from '~/chat/data/chat-layout.actions';
import { GoToTheLatestMessageOfConversation } from '~/chat/data/chat-messages.actions';
import type { MessageMenuOption } from '~/chat/data/message-menu-option';
import { isTouchDevice } from '~/chat/messages/message/is-touch-device';
import { PlatformSelectors } from '~/core/layout/platform.selectors';
import type { ChatMessage } from '~/core/models/chat-message';
import type { Conversation } from '~/core/models/conversation';
import type { ResizedEvent } from '~/shared/element-size/resized.directive';

const jumpTime = 500;

/** A history that draws every message it is given, and pages when its host says so. */
@Directive({ host: { '[class.mobile]': 'isMobile()', '[class.touch]': 'isTouchDevice' } })
export abstract class BaseChatContent {
  private readonly injector = inject(Injector);
  protected readonly actions = inject(Actions);
  protected readonly store = inject(Store);

  readonly conversation = input<Conversation | null>();
  /** Oldest first. */
  readonly conversationMessages = input<ChatMessage[]>([]);
  readonly loadMessagesBefore$ = input<Observable<unknown>>(NEVER);
  readonly loadMessagesAfter$ = input<Observable<unknown>>(NEVER);
  readonly showEmptyState = input(false);
  readonly isOnline = input(false);
  /** Of the message to jump to. */
  readonly messageUid = input<string | null>();
  readonly conversationMembers = input<readonly MentionedPerson[]>([]);
  readonly editingIds = input<ReadonlySet<number>>(new Set());
  readonly firstUnreadMessage = input<ChatMessage | null>();
  readonly isExceedCharactersLimit = input(false);
  /** Otherwise it is as high as its messages, and what is around it scrolls. */
  readonly isScrollable = input(true);
  readonly isReadMessages = input(true);
  readonly messageMenuOptions = input<MessageMenuOption[]>([]);

  private readonly listRef = viewChild.required<ElementRef<HTMLElement>>('list');
  private readonly overlay = viewChild.required<ElementRef<HTMLElement>>('overlay');
  protected readonly list = computed(() => this.listRef().nativeElement);

  protected readonly isTouchDevice = isTouchDevice();
  protected readonly isMobile = select(PlatformSelectors.isMobile);
  protected readonly conversationId = computed(() => this.conversation()?.id);
  protected readonly paging = new HistoryPaging(this.conversation, this.conversationMessages);
  protected readonly appendingMessages = computed(() => this.paging.isLoadingOlder() || this.paging.isLoadingNewer());
  protected readonly showDropArea = signal(false);
  /** A jump is made once: its anchor is then withdrawn. */
  protected readonly disallowAutoScroll = signal(false);
  private jumpTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    effect(onCleanup => {
      const signals = this.loadMessagesBefore$().subscribe(() => this.paging.loadMessagesBefore());
      signals.add(this.loadMessagesAfter$().subscribe(() => this.loadMessagesAfter()));
      onCleanup(() => signals.unsubscribe());
    });
    effect(() => this.conversationId() && this.allowJump());
    effect(() => this.messageUid() && this.allowJump());
    this.actions
      .pipe(
        ofActionSuccessful(GoToTheLatestMessageOfConversation),
        filter(({ conversationId }) => conversationId === this.conversationId()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.whenDrawn(() => this.scrollDown()));
    inject(DestroyRef).onDestroy(() => clearTimeout(this.jumpTimer));
  }

  protected abstract scrollDown(): void;

  protected loadMessagesAfter() {
    this.paging.loadMessagesAfter();
  }

  protected gotoLatestMessage(conversationId: number) {
    // The button is about to go, and would take the keyboard's place with it.
    this.list().focus({ preventScroll: true });
    this.store.dispatch(new GoToTheLatestMessageOfConversation(conversationId));
  }

  protected onPrepareToScroll() {
    clearTimeout(this.jumpTimer);
    this.jumpTimer = setTimeout(() => this.endJump(), jumpTime);
  }

  protected endJump() {
    this.disallowAutoScroll.set(true);
  }

  protected contentResized({ newHeight, oldHeight }: ResizedEvent) {
    if (!this.isScrollable() || newHeight === oldHeight) return;
    this.store.dispatch(new UpdateNumberOfMaxVisibleMessages(newHeight));
  }

  protected whenDrawn(act: () => void) {
    afterNextRender(act, { injector: this.injector });
  }

  protected commonRowSettings() {
    return {
      messageMenuOptions: this.messageMenuOptions(),
      isMobile: this.isMobile(),
      isOnline: this.isOnline(),
      chatContentOverlay: this.overlay().nativeElement,
    } satisfies Partial<RowSettings>;
  }

  private allowJump() {
    clearTimeout(this.jumpTimer);
    this.disallowAutoScroll.set(false);
  }
}
