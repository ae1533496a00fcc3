import { ChangeDetectionStrategy, Component, type OnDestroy, inject, input, output, signal } from '@angular/core';
import { Store, select } from '@ngxs/store';
import { SearchArrowsComponent } from './search-arrows.component';
import { SearchChatComponent } from '../list/search/search-chat.component';
import { ClearSearch, NextSearch, PrevSearch, SetSearch } from '~/chat/data/messages-search.actions';
import { MessagesSearchSelectors } from '~/chat/data/search/messages-search.selectors';

const minLengthSearchString = 3;

/** Searches the messages of the open conversation. Closing the search field removes the highlights. */
@Component({
  selector: 'chat-toolbar-search',
  imports: [SearchArrowsComponent, SearchChatComponent],
  template: `
    <zel-search-chat
      [animationEnabled]="true"
      (searchOpen)="setSearchOpen($event)"
      (searchChanged)="searchMessages($event)"
    >
      @if (isOpen()) {
        <zel-search-arrows
          [total]="totalMessages()"
          [current]="currentMessage()"
          [isMobile]="isMobile()"
          (next)="selectOlderResult()"
          (prev)="selectNewerResult()"
        />
      }
    </zel-search-chat>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToolbarSearchComponent implements OnDestroy {
  private readonly store = inject(Store);

  readonly isMobile = input(false);
  readonly searchOpen = output<boolean>();

  protected readonly totalMessages = select(MessagesSearchSelectors.totalMessages);
  protected readonly currentMessage = select(MessagesSearchSelectors.currentMessage);

  protected readonly isOpen = signal(false);
  private isSearching = false;

  ngOnDestroy() {
    if (this.isSearching) this.searchMessages('');
  }

  protected setSearchOpen(isOpen: boolean) {
    this.isOpen.set(isOpen);
    this.searchOpen.emit(isOpen);
  }

  protected searchMessages(text: string) {
    this.isSearching = text.length >= minLengthSearchString;
    this.store.dispatch(this.isSearching ? new SetSearch(text) : new ClearSearch());
  }

  protected selectOlderResult() {
    // The results are sorted newest first, so the next result is older.
    this.store.dispatch(new NextSearch());
  }

  protected selectNewerResult() {
    // The results are sorted newest first, so the previous result is newer.
    this.store.dispatch(new PrevSearch());
  }
}
