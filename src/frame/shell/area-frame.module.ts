import { NgModule } from '@angular/core';
import { AreaFrameComponent } from './area-frame.component';

@NgModule({ imports: [AreaFrameComponent], exports: [AreaFrameComponent] })
export class AreaFrameModule {}
