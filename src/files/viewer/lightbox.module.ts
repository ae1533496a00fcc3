import { type ModuleWithProviders, NgModule, type Provider } from '@angular/core';
import { OverlaysModule } from '~/core/dialogs/overlays.module';
import { LightboxFilesService } from '~/files/data/lightbox-files.service';
import { OverlayDialogService } from '~/files/data/overlay-dialog.service';

/**
 * Import this module where files are opened with `injectLightboxOpener`. The code of the viewer is loaded at its first
 * use.
 */
@NgModule({
  imports: [OverlaysModule],
  providers: [OverlayDialogService, { provide: LightboxFilesService, useValue: null }],
})
export class LightboxModule {
  /**
   * For lists that are loaded in pages. `filesService` provides the `LightboxFilesService` that loads further pages.
   */
  static forRoot({ filesService }: { filesService: Provider }): ModuleWithProviders<LightboxModule> {
    return { ngModule: LightboxModule, providers: [filesService] };
  }
}
