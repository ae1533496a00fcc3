import { NgModule } from '@angular/core';
import { ModeBlockComponent } from './mode-block.component';

@NgModule({ imports: [ModeBlockComponent], exports: [ModeBlockComponent] })
export class ModeBlockModule {}
