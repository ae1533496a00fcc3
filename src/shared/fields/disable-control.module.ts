import { NgModule } from '@angular/core';
import { DisableControlDirective } from './disable-control.directive';

@NgModule({ imports: [DisableControlDirective], exports: [DisableControlDirective] })
export class DisableControlModule {}
