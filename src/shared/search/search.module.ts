import { NgModule } from '@angular/core';
import { SearchBarComponent } from './search-bar.component';
import { SearchComponent } from './search.component';

@NgModule({ imports: [SearchBarComponent, SearchComponent], exports: [SearchBarComponent, SearchComponent] })
export class SearchModule {}
