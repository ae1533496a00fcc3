import { NgModule } from '@angular/core';
import { FieldToggleComponent } from './field-toggle.component';

@NgModule({ imports: [FieldToggleComponent], exports: [FieldToggleComponent] })
export class SharedFieldToggleModule {}
