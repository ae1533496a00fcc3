import { NgModule } from '@angular/core';
import { VideoCallComponent } from './video-call.component';

@NgModule({ imports: [VideoCallComponent], exports: [VideoCallComponent] })
export class VideoCallWindowModule {}
