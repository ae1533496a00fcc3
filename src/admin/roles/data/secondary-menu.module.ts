import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { SecondaryMenuState } from './secondary-menu.state';

@NgModule({ providers: [provideStates([SecondaryMenuState])] })
export class SecondaryMenuModule {}
