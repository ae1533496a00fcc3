import { ScrollingModule } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, computed, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { BenchCaseComponent } from '../bench-case.component';
import { layOutRows } from '~/shared/virtual-rows/header-list-row';
import { HeaderListScrollDirective } from '~/shared/virtual-rows/header-list-scroll.directive';

const items = Array.from({ length: 60 }, (_, month) => [
  { title: `Month ${month + 1}`, isHeader: true },
  ...Array.from({ length: (month * 7) % 11 }, (_, event) => ({
    title: `Event ${month + 1}.${event + 1}`,
    isHeader: false,
  })),
]).flat();

@Component({
  imports: [BenchCaseComponent, HeaderListScrollDirective, MatButton, ScrollingModule],
  template: `
    <bench-case name="Five years of events">
      @for (option of [1, 2, 4]; track option) {
        <button matButton (click)="count.set(option)">{{ option }}</button>
      }
      <button matButton (click)="viewport.scrollToIndex(rows().length)">To the end</button>
      <cdk-virtual-scroll-viewport
        #viewport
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
      border: 1px solid var(--hairline);
    }

    .header {
      grid-column: 1 / -1;
      font-weight: 600;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VirtualRowsBench {
  protected readonly items = items;
  protected readonly count = signal(4);
  protected readonly rows = computed(() => layOutRows(items, this.count()));
}
