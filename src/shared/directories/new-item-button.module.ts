import { NgModule } from '@angular/core';
import { FileManagerDialogModule } from './file-manager-dialog.module';
import { NewItemButtonComponent } from './new-item-button.component';

@NgModule({ imports: [FileManagerDialogModule, NewItemButtonComponent], exports: [NewItemButtonComponent] })
export class NewItemButtonModule {}
