import { type ModuleWithProviders, NgModule, type Provider } from '@angular/core';
import { OverlaysModule } from '~/core/dialogs/overlays.module';
import { FileManagerStateModule } from '~/files/data/file-manager-state.module';
import { LightboxModule } from '~/files/viewer/lightbox.module';

/** What the picker stands on. */
@NgModule({ imports: [FileManagerStateModule, OverlaysModule] })
export class FileManagerCoreModule {
  /** `apiService` takes the place of the `FileManagerApiService` that the whole client has. */
  static forRoot({ apiService }: { apiService: Provider }): ModuleWithProviders<FileManagerCoreModule> {
    return { ngModule: FileManagerCoreModule, providers: [apiService] };
  }
}

/** Lets an area take files from the library by `injectEntryPicker`. The picker itself comes at its first use. */
@NgModule({ imports: [FileManagerCoreModule, LightboxModule] })
export class FileManagerModule {}
