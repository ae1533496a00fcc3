import { type ComponentType, NoopScrollStrategy } from '@angular/cdk/overlay';
import type { MatDialog, MatDialogConfig } from '@angular/material/dialog';
import { takeFocus } from '~/core/dialogs/take-focus';

const above = { right: '0', top: '-100vh' };
const overPanel = { right: '0', top: '0' };

/** The dialog slides down over the side panel, whose width it takes, and up again when it closes. */
export function openProfileDialog<Dialog, Data, Result>(
  dialog: MatDialog,
  component: ComponentType<Dialog>,
  config?: MatDialogConfig<Data>,
) {
  const ref = dialog.open<Dialog, Data, Result>(component, {
    ...takeFocus(),
    ...config,
    panelClass: ['profile-dialog', config?.panelClass ?? []].flat(),
    scrollStrategy: new NoopScrollStrategy(),
    position: above,
    width: undefined,
    maxWidth: undefined,
    enterAnimationDuration: 50,
    exitAnimationDuration: 400,
  });
  ref.afterOpened().subscribe(() => ref.updatePosition(overPanel));
  ref.beforeClosed().subscribe(() => ref.updatePosition(above));
  return ref;
}
