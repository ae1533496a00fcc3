import { NgModule } from '@angular/core';
import { MessageNoDataComponent } from './message-no-data.component';

@NgModule({ imports: [MessageNoDataComponent], exports: [MessageNoDataComponent] })
export class MessageNoDataModule {}
