import { type ModuleWithProviders, NgModule, type Provider } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { OperationsState } from './operations.state';
import { SharedTranslationModule } from '~/core/texts/shared-translation.module';

/** For a feature that lets its members download files; it names the service for `FileManagerApiService`. */
@NgModule({ imports: [SharedTranslationModule], providers: [provideStates([OperationsState])] })
export class FileManagerStateModule {
  static forRoot(services: { fileManagerApiService: Provider }): ModuleWithProviders<FileManagerStateModule> {
    return { ngModule: FileManagerStateModule, providers: [services.fileManagerApiService] };
  }
}
