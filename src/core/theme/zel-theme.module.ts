import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { ZelThemeState } from './zel-theme.state';

@NgModule({ providers: [provideStates([ZelThemeState])] })
export class ZelThemeModule {}
