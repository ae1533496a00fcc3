import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { BenchCaseComponent } from '../bench-case.component';
import { distributeItemsToRows } from '~/shared/virtual-rows/header-list-row';
import { HeaderListScrollDirective } from '~/shared/virtual-rows/header-list-scroll.directive';

const items = Array.from({ length: 400 }, (_, month) => [
  { title: `Month ${month + 1}`, isHeader: true },
  ...Array.from({ length: (month * 7) % 51 }, (_, event) => ({
    title: `Event ${month + 1}.${event + 1}`,
    isHeader: false,
  })),
]).flat();

@Component({
  imports: [BenchCaseComponent, HeaderListScrollDirective, MatButton, ScrollingModule],
  template: `
    <bench-case name="10,000 events">
      @for (option of [1, 2, 4]; track option) {
        <button matButton (click)="count.set(option)">{{ option }}</button>
      }
      <button matButton (click)="viewport.scrollToIndex(findRowOfItem('Month 300'))">To month 300</button>
      <button matButton (click)="viewport.scrollToIndex(rows().length)">To the end</button>
      <cdk-virtual-scroll-viewport
        #viewport
        tabindex="0"
        [count]="count()"
        [headerList]="rows()"
        [height]="72"
        [offset]="40"
        [style.--count]="count()"
      >
        <div class="above">Above the first row</div>
        <div class="rows">
          <div *cdkVirtualFor="let item of items" class="item" [class.header]="item.isHeader">{{ item.title }}</div>
        </div>
      </cdk-virtual-scroll-viewport>
    </bench-case>
  `,
  styles: `
    cdk-virtual-scroll-viewport {
      height: 400px;
      border: 1px solid var(--hairline);
    }

    .above {
      height: 40px;
    }

    .rows {
      display: grid;
      grid-template-columns: repeat(var(--count), 1fr);
      grid-auto-rows: 72px;
    }

    .item {
      padding: 8px 12px;
      border: solid var(--hairline);
      border-width: 1px 0 0 1px;
    }

    .header {
      grid-column: 1 / -1;
      align-content: end;
      font-weight: var(--weight-title);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VirtualRowsBench {
  protected readonly items = items;
  protected readonly count = signal(4);
  protected readonly rows = computed(() => distributeItemsToRows(items, this.count()));

  protected findRowOfItem(title: string) {
    const index = items.findIndex(item => item.title === title);
    return this.rows().findIndex(row => row.quantityPrevious === index);
  }
}
