import { NgModule } from '@angular/core';
import { ProgramSelectMenuComponent } from './program-select-menu.component';

@NgModule({ imports: [ProgramSelectMenuComponent], exports: [ProgramSelectMenuComponent] })
export class HeaderWidgetsModule {}
