import { NgModule } from '@angular/core';
import { ComingLaterComponent } from './coming-later.component';

@NgModule({ imports: [ComingLaterComponent], exports: [ComingLaterComponent] })
export class ComingLaterModule {}
