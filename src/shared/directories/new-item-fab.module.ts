import { NgModule } from '@angular/core';
import { FileManagerDialogModule } from './file-manager-dialog.module';
import { NewItemFabComponent } from './new-item-fab.component';

@NgModule({ imports: [FileManagerDialogModule, NewItemFabComponent], exports: [NewItemFabComponent] })
export class NewItemFabModule {}
