import { type Observable, filter, merge } from 'rxjs';

/** A dialog's or a sheet's. */
interface OverlayReference {
  disableClose: boolean | undefined;
  /** Of a sheet, which has none once it is dismissed. */
  containerInstance?: object | null;
  backdropClick(): Observable<MouseEvent>;
  keydownEvents(): Observable<KeyboardEvent>;
}

/** Nothing closes it by accident: Escape, Back and a click beside it do what its Cancel does. */
export function closeOnlyBy(overlay: OverlayReference, cancel: () => void) {
  overlay.disableClose = true;
  merge(escapesOf(overlay), overlay.backdropClick()).subscribe(event => {
    event.preventDefault();
    if (overlay.containerInstance !== null) cancel();
  });
}

/** Back comes as one too. */
export function escapesOf(overlay: Pick<OverlayReference, 'keydownEvents'>) {
  return overlay.keydownEvents().pipe(filter(({ key }) => key === 'Escape'));
}
