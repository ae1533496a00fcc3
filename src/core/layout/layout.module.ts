import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { LayoutState } from './layout.state';
import { assertImportedOnce } from '~/core/start/imported-once';

@NgModule({ providers: [provideStates([LayoutState])] })
export class LayoutModule {
  constructor() {
    assertImportedOnce(LayoutModule, 'LayoutModule');
  }
}
