import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  type OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { adjustCount, leastCells, mostCells, tableHtml } from './table-grid';

/** The width with all columns, in pixels. */
const maxSize = 398;

const steps: Record<string, [x: number, y: number]> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/** A grid on which the columns and rows of a table are chosen by mouse, finger or arrow keys. */
@Component({
  selector: 'zel-editor-table-size-selector',
  template: `
    @for (row of gridSizeMatrix(); track y; let y = $index) {
      <div class="grid-row">
        @for (cell of row; track x; let x = $index) {
          <div class="grid-cel" [id]="x + '__' + y" [class.selected]="x <= size().x && y <= size().y"></div>
        }
      </div>
    }
    <p class="actual-size" aria-live="polite">{{ actualSize() }}</p>
  `,
  styleUrl: './table-size-selector.component.scss',
  host: {
    role: 'menuitem',
    tabindex: '0',
    '(mouseover)': 'void pointAtCell($event.target)',
    '(mouseup)': 'onMouseUp($event)',
    '(touchstart)': '$event.preventDefault(); onTouch($event)',
    '(touchmove)': 'onTouch($event)',
    '(touchend)': 'choose()',
    '(keydown)': 'onKey($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TableSizeSelectorComponent implements OnInit {
  /** The button that has opened it. */
  readonly parent = input.required<HTMLElement>();
  readonly insert = output<string>();

  private readonly columns = signal(leastCells);
  private readonly rows = signal(leastCells);
  private isFullSize = false;

  /** The cell that is pointed at, counted from 0. */
  protected readonly size = signal({ x: 0, y: 0 });
  protected readonly actualSize = computed(() => `${this.size().x + 1} x ${this.size().y + 1}`);
  protected readonly gridSizeMatrix = computed(() => {
    const row = Array.from({ length: this.columns() }, (_, index) => index + 1);
    return Array.from({ length: this.rows() }, () => row);
  });

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterNextRender(() => nativeElement.focus());
  }

  ngOnInit() {
    // Without room to grow to the right, it would move under the pointer.
    this.isFullSize = this.parent().getBoundingClientRect().right + maxSize > innerWidth;
    if (!this.isFullSize) return;
    this.columns.set(mostCells);
    this.rows.set(mostCells);
  }

  /** Tells whether it is a cell. */
  protected pointAtCell(target: EventTarget | null) {
    if (!(target instanceof Element && target.matches('.grid-cel'))) return false;
    const [x, y] = target.id.split('__').map(Number);
    this.pointAt(x, y);
    return true;
  }

  protected onMouseUp(event: MouseEvent) {
    if (!this.pointAtCell(event.target)) return;
    event.stopPropagation();
    this.choose();
  }

  protected onTouch({ touches: [{ clientX, clientY }] }: TouchEvent) {
    this.pointAtCell(document.elementFromPoint(clientX, clientY));
  }

  protected onKey(event: KeyboardEvent) {
    const step = steps[event.key];
    if (!step && event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    event.stopPropagation();
    if (!step) return this.choose();
    const within = (index: number) => Math.max(0, Math.min(index, mostCells - 1));
    this.pointAt(within(this.size().x + step[0]), within(this.size().y + step[1]));
  }

  protected choose() {
    this.insert.emit(tableHtml(this.size().x + 1, this.size().y + 1));
  }

  private pointAt(x: number, y: number) {
    if (!this.isFullSize) {
      this.columns.update(count => adjustCount(count, this.size().x, x));
      this.rows.update(count => adjustCount(count, this.size().y, y));
    }
    this.size.set({ x, y });
  }
}
