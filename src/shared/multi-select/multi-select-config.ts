import type { Observable } from 'rxjs';
import type { TileSize } from './tile-size';

/** One grid or list of entries. */
export interface MultiSelectContainer<T = number> {
  containerSelector: string;
  /** One entry's element, to measure. */
  itemSelector: string;
  /** All entries as they are shown, not only the rendered ones. */
  items: T[];
  /** Names the container in `updateItems`. */
  uuid: string;
  /** With the gap to the next entry; measured when absent. */
  itemSize?: TileSize;
}

export interface MultiSelectConfig<T = number> {
  /** The element that holds the rendered entries, inside the one that scrolls. */
  scrollContainerSelector: string;
  /** A class for the rectangle. */
  customClass?: string;
  /** No rectangle begins on an element whose class holds one of these texts. */
  rejectionClassNames?: string[];
  updateItems?: Observable<Pick<MultiSelectContainer<T>, 'uuid' | 'items'>>;
  /** In the order in which their entries are reported. */
  containers: MultiSelectContainer<T>[];
  /** What is chosen now. With Ctrl the rectangle adds to it; otherwise only to what earlier rectangles have chosen. */
  selected?: () => readonly T[];
}
