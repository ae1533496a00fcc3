import { NgModule } from '@angular/core';
import { QvFileDropDirective } from './qv-file-drop.directive';
import { TouchGesturesDirective } from './touch-gestures.directive';
import { ImagesModule } from '~/core/images/images.module';

@NgModule({
  imports: [QvFileDropDirective, TouchGesturesDirective],
  exports: [ImagesModule, QvFileDropDirective, TouchGesturesDirective],
})
export class MediaDirectivesModule {}
