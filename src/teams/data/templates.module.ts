import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { TemplatesState } from './templates.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([TemplatesState])] })
export class TemplatesModule {
  constructor() {
    assertImportedOnce(TemplatesModule, 'TemplatesModule');
  }
}
