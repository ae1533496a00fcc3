import { NgModule } from '@angular/core';
import { ToolbarEditComponent } from './toolbar-edit.component';
import { ToolbarComponent } from './toolbar.component';
import { SearchModule } from '~/shared/search/search.module';

@NgModule({
  imports: [SearchModule, ToolbarComponent, ToolbarEditComponent],
  exports: [ToolbarComponent, ToolbarEditComponent],
})
export class ToolbarModule {}
