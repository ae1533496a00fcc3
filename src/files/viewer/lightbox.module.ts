import { type ModuleWithProviders, NgModule, type Provider } from '@angular/core';
import { OverlaysModule } from '~/core/dialogs/overlays.module';
import { LightboxFilesService } from '~/files/data/lightbox-files.service';
import { OverlayDialogService } from '~/files/data/overlay-dialog.service';

/** Lets an area open files by `injectLightbox`. The viewer itself comes with the first file. */
@NgModule({
  imports: [OverlaysModule],
  providers: [OverlayDialogService, { provide: LightboxFilesService, useValue: null }],
})
export class LightboxModule {
  /** For an area whose lists have further pages: `filesService` provides its `LightboxFilesService`. */
  static forRoot({ filesService }: { filesService: Provider }): ModuleWithProviders<LightboxModule> {
    return { ngModule: LightboxModule, providers: [filesService] };
  }
}
