import { NgModule } from '@angular/core';
import { TourAnchorDirective } from './tour-anchor.directive';

@NgModule({ imports: [TourAnchorDirective], exports: [TourAnchorDirective] })
export class TourModule {}
