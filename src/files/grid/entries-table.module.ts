import { NgModule } from '@angular/core';
import { EntriesTableComponent } from './entries-table.component';

@NgModule({ imports: [EntriesTableComponent], exports: [EntriesTableComponent] })
export class EntriesTableModule {}
