import { CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { Directive, computed, input, output, viewChild } from '@angular/core';
import { select } from '@ngxs/store';
import { membersAsContacts } from './members-as-contacts';
import type { Contact } from '~/core/models/contact';
import type { FileEntry } from '~/files/data/file-entry';
import type { EntryOperation } from '~/shared/file-entries/entry-menu';
import type { MultiSelectConfig, MultiSelectContainer } from '~/shared/multi-select/multi-select-config';

export interface OperationRequest<Entry = FileEntry> {
  operation: EntryOperation;
  entry: Entry;
}

/** What the grids and lists of files have in common. They only show: the page selects, opens and acts. */
@Directive({ host: { '[class.scroll-disabled]': 'disableScroll()' } })
export abstract class BaseEntriesView<Entry extends { id: number } = FileEntry> {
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
  readonly selectEntry = output<{ event: MouseEvent; entry: Entry }>();
  /** A double click, Enter, or a tile's own button. */
  readonly openEntry = output<Entry>();
  readonly touchHold = output<Entry>();
  /** From the entry's menu. */
  readonly operation = output<OperationRequest<Entry>>();
  /** From the rubber band. */
  readonly selectItems = output<number[]>();
  readonly clearSelection = output();

  readonly viewport = viewChild(CdkVirtualScrollViewport);

  protected readonly rowHeight = 48;
  protected readonly sharers = computed(() => [...this.contacts(), ...this.teamContacts()]);

  protected trackByFn(_: number, { id }: Entry) {
    return id;
  }

  protected onClick(event: MouseEvent, entry: Entry) {
    event.stopPropagation();
    this.selectEntry.emit({ event, entry });
  }

  /** A finger's double click has been two taps already; Enter comes without a count. */
  protected onDoubleClick({ detail }: MouseEvent, entry: Entry) {
    if (!this.isTouchDevice() || !detail) this.openEntry.emit(entry);
  }

  protected ask(operation: EntryOperation, entry: Entry) {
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
  entries: readonly { id: number }[],
): MultiSelectContainer {
  return { containerSelector, itemSelector, items: entries.map(({ id }) => id), uuid: containerSelector };
}
