import { NgModule } from '@angular/core';
import { MatCheckboxModule } from '@angular/material/checkbox';
import { MatSortModule } from '@angular/material/sort';
import { TableHeaderComponent } from './table-header.component';
import { TableListComponent } from './table-list.component';
import { TableComponent } from './table.component';
import { PipesModule } from '~/core/pipes/pipes.module';
import { TooltipBadgeModule } from '~/shared/tiles/tooltip-badge.component';

const table = [TableComponent, TableHeaderComponent, TableListComponent];
const kit = [MatCheckboxModule, MatSortModule, PipesModule, TooltipBadgeModule];

@NgModule({ imports: [table, kit], exports: [table, kit] })
export class TableModule {}
