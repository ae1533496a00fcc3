import { CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { Directive, computed, input, output, viewChild } from '@angular/core';
import { select } from '@ngxs/store';
import type { Contact } from '~/core/models/contact';
import type { FileEntry } from '~/files/data/file-entry';
import { membersAsContacts } from '~/files/grid/data/sharer';
import type { EntryOperation } from '~/shared/file-entries/entry-menu';
import type { MultiSelectConfig, MultiSelectContainer } from '~/shared/multi-select/multi-select-config';

export interface OperationRequest {
  operation: EntryOperation;
  entry: FileEntry;
}

/** What the library's grid and its two lists have in common. They only show: the page selects, opens and acts. */
@Directive({ host: { '[class.scroll-disabled]': 'disableScroll()' } })
export abstract class BaseEntriesView {
  private readonly teamContacts = select(membersAsContacts);

  readonly selectedIds = input.required<ReadonlySet<number>>();
  readonly contacts = input<readonly Contact[]>([]);
  /** The unread ones, by entry. */
  readonly notifications = input<ReadonlyMap<number, { detail?: string | null }>>(new Map());
  readonly searchTerm = input<string | null>();
  readonly canDownloadEntry = input(false);
  readonly isRecentFilesLayout = input(false);
  readonly isTouchDevice = input(false);
  readonly disableScroll = input(false);

  /** A click or a tap; Space comes as a click with Ctrl. */
  readonly selectEntry = output<{ event: MouseEvent; entry: FileEntry }>();
  /** A double click, Enter, or a tile's own button. */
  readonly openEntry = output<FileEntry>();
  readonly touchHold = output<FileEntry>();
  /** From the entry's menu. */
  readonly operation = output<OperationRequest>();
  /** From the rubber band. */
  readonly selectItems = output<number[]>();
  readonly clearSelection = output();

  readonly viewport = viewChild(CdkVirtualScrollViewport);

  protected readonly rowHeight = 48;
  protected readonly sharers = computed(() => [...this.contacts(), ...this.teamContacts()]);

  protected trackByFn(_: number, { id }: FileEntry) {
    return id;
  }

  protected onClick(event: MouseEvent, entry: FileEntry) {
    event.stopPropagation();
    this.selectEntry.emit({ event, entry });
  }

  /** A finger's double click has been two taps already; Enter comes without a count. */
  protected onDoubleClick({ detail }: MouseEvent, entry: FileEntry) {
    if (!this.isTouchDevice() || !detail) this.openEntry.emit(entry);
  }

  protected ask(operation: EntryOperation, entry: FileEntry) {
    this.operation.emit({ operation, entry });
  }

  protected rubberBandOver(...containers: MultiSelectContainer[]): MultiSelectConfig {
    return {
      scrollContainerSelector: '.cdk-virtual-scroll-content-wrapper',
      customClass: 'selected-area',
      rejectionClassNames: ['file-content-container', 'folder-content', 'mat-mdc-checkbox', 'mat-mdc-button-base'],
      containers,
      selected: () => [...this.selectedIds()],
    };
  }
}

export function containerOf(
  containerSelector: string,
  itemSelector: string,
  entries: readonly FileEntry[],
): MultiSelectContainer {
  return { containerSelector, itemSelector, items: entries.map(({ id }) => id), uuid: containerSelector };
}
