import { CdkFixedSizeVirtualScroll, CdkVirtualForOf, CdkVirtualScrollViewport } from '@angular/cdk/scrolling';
import { ChangeDetectionStrategy, Component, computed, input, output, signal, viewChild } from '@angular/core';
import type { TileModel } from '~/core/models/tile-model';
import { TileWalkDirective } from '~/shared/assign/tile-walk.directive';
import { VirtualScrollResizeDirective } from '~/shared/assign/virtual-scroll-resize.directive';
import { ResizedDirective } from '~/shared/element-size/resized.directive';
import { TileItemComponent } from '~/shared/tiles/tile-item.component';

const leastTileWidth = 260;

/** People as tiles, as many abreast as fit. Only the lines in view are drawn. */
@Component({
  selector: 'zel-people-grid',
  imports: [
    CdkFixedSizeVirtualScroll,
    CdkVirtualForOf,
    CdkVirtualScrollViewport,
    ResizedDirective,
    TileItemComponent,
    TileWalkDirective,
    VirtualScrollResizeDirective,
  ],
  templateUrl: './people-grid.component.html',
  styleUrl: './people-grid.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeopleGridComponent {
  private readonly viewport = viewChild(CdkVirtualScrollViewport);

  readonly people = input.required<readonly TileModel[]>();
  /** The ids of those who are chosen; none where there is nothing to choose. */
  readonly chosen = input<ReadonlySet<number>>();
  /** A tile's element id is this and the person's id. */
  readonly idPrefix = input<string>();
  readonly pick = output<number>();

  protected readonly width = signal(0);
  protected readonly abreast = computed(() => Math.max(1, Math.floor(this.width() / leastTileWidth)));
  protected readonly lines = computed(() => {
    const [people, abreast] = [this.people(), this.abreast()];
    const length = this.width() ? Math.ceil(people.length / abreast) : 0;
    return Array.from({ length }, (_, line) => people.slice(line * abreast, (line + 1) * abreast));
  });

  protected readonly byPlace = (index: number) => index;

  scrollToTop() {
    this.viewport()?.scrollToOffset(0);
  }
}
