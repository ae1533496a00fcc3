import { NgModule } from '@angular/core';
import { DatatableFilterByRolesComponent } from './datatable-filter-by-roles.component';
import { DatatableFilterByComponent } from './datatable-filter-by.component';

const filters = [DatatableFilterByComponent, DatatableFilterByRolesComponent];

@NgModule({ imports: filters, exports: filters })
export class DatatableFilterModule {}
