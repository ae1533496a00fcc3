import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';

@NgModule({ imports: [CommonModule], exports: [CommonModule] })
export class SharedCommonModule {}
