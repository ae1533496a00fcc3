import { type ComponentType, NoopScrollStrategy } from '@angular/cdk/overlay';
import type { MatDialog, MatDialogConfig, MatDialogRef } from '@angular/material/dialog';

const above = { right: '0', top: '-100vh' };
const overPanel = { right: '0', top: '0' };

export function profileDialogPlacement() {
  return { panelClass: 'profile-dialog', scrollStrategy: new NoopScrollStrategy(), position: above };
}

/** For a dialog that was opened with that placement: down over the side panel, and up again when it closes. */
export function slideOverPanel<Dialog, Result>(ref: MatDialogRef<Dialog, Result>) {
  ref.afterOpened().subscribe(() => ref.updatePosition(overPanel));
  ref.beforeClosed().subscribe(() => ref.updatePosition(above));
  return ref;
}

export function openProfileDialog<Dialog, Data, Result>(
  dialog: MatDialog,
  component: ComponentType<Dialog>,
  config?: MatDialogConfig<Data>,
) {
  return slideOverPanel(dialog.open<Dialog, Data, Result>(component, { ...config, ...profileDialogPlacement() }));
}
