import type { FileItem } from '~/core/models/file-item';
import type { LoadStatus } from '~/core/store/load-status';

/** A page of a document, as the picker shows it. */
export interface SlideImage {
  /** The path of its picture. */
  content: string;
  isSelected: boolean;
  /** How far it is turned; to the left the number falls. */
  degrees: number;
  status: LoadStatus;
}

const slidesAround = 2;

export function toSlides(pictures: readonly FileItem[], isSelected: boolean): SlideImage[] {
  return pictures.map(({ content = '' }) => ({ content, isSelected, degrees: 0, status: 'loading' }));
}

/** The ones that are drawn while the one at `position`, counted from 1, is in the middle. */
export function slidesNear<Slide>(slides: readonly Slide[], position: number) {
  return slides
    .map((slide, index) => ({ slide, position: index + 1 }))
    .slice(Math.max(0, position - 1 - slidesAround), position + slidesAround);
}
