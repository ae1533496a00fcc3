import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatChip, MatChipRemove, MatChipSet } from '@angular/material/chips';
import { MatPseudoCheckbox } from '@angular/material/core';
import { MatDivider } from '@angular/material/divider';
import { MatIcon } from '@angular/material/icon';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { dispatch } from '@ngxs/store';
import { type ChosenFilterItem, type FileFilterItem, filterMenu } from './data/file-filter-item';
import type { FileKind } from '~/core/enums/files';
import * as LayoutActions from '~/core/layout/layout.actions';

const maxChipsCount = 2;

/** Narrows a list of files to some kinds. The page keeps the choice and hands it back. */
@Component({
  selector: 'zel-file-filter',
  imports: [
    MatButton,
    MatChip,
    MatChipRemove,
    MatChipSet,
    MatDivider,
    MatIcon,
    MatIconButton,
    MatMenu,
    MatMenuItem,
    MatMenuTrigger,
    MatPseudoCheckbox,
    TranslatePipe,
  ],
  templateUrl: './file-filter.component.html',
  styleUrl: './file-filter.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileFilterComponent implements OnInit {
  private readonly translate = inject(TranslateService);

  readonly isMobile = input(false);
  /** The kinds on offer; all of them when it is left out. */
  readonly defaultFilterItems = input<readonly FileKind[] | null>();
  readonly selectedFilterItems = input<readonly FileKind[] | null>();

  readonly filterChange = output<ChosenFilterItem[]>();

  protected readonly announceOpening = dispatch(LayoutActions.OpenLocalMenu);
  protected readonly announceClosing = dispatch(LayoutActions.CloseLocalMenu);

  /** The check marks follow a click at once; the chips wait for the page. */
  private readonly checked = linkedSignal(() => this.selectedFilterItems() ?? []);
  protected readonly filterItems = computed(() => this.menuWith(this.checked()));
  private readonly selectedItems = computed(() => this.menuWith(this.selectedFilterItems() ?? []).filter(isChosen));
  private readonly isMultiChips = computed(() => !this.isMobile() && this.selectedItems().length <= maxChipsCount);

  protected readonly chips = computed(() => {
    const items = this.selectedItems();
    if (this.isMultiChips()) {
      return items.map(({ name, fileType }, index) => ({
        id: `file-filter-chip-remove-${index}`,
        name,
        kinds: [fileType],
      }));
    }
    const kinds = items.map(({ fileType }) => fileType);
    if (items.length > 1) return [{ id: 'file-filter-chip-reset-filters', name: `${items.length} filters`, kinds }];
    return items.map(({ name }) => ({ id: 'file-filter-chip-reset-filter', name, kinds }));
  });

  ngOnInit() {
    this.choose([]);
  }

  protected toggle(kind: FileKind) {
    if (this.checked().includes(kind)) this.remove([kind]);
    else this.choose([...this.checked(), kind]);
  }

  protected remove(kinds: readonly FileKind[]) {
    this.choose(this.checked().filter(kind => !kinds.includes(kind)));
  }

  private choose(kinds: readonly FileKind[]) {
    this.checked.set(kinds);
    this.filterChange.emit(this.filterItems().filter(isChosen));
  }

  private menuWith(chosen: readonly FileKind[]): FileFilterItem[] {
    this.translate.currentLang();
    return filterMenu(this.defaultFilterItems()).map(({ fileType, label }) => ({
      fileType,
      name: label && (this.translate.instant(label) as string),
      isSelected: fileType !== null && chosen.includes(fileType),
    }));
  }
}

function isChosen(item: FileFilterItem): item is ChosenFilterItem {
  return item.isSelected;
}
