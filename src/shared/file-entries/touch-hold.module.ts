import { NgModule } from '@angular/core';
import { TouchHoldDirective } from './touch-hold.directive';

@NgModule({ imports: [TouchHoldDirective], exports: [TouchHoldDirective] })
export class TouchHoldModule {}
