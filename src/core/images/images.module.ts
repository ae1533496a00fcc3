import { NgModule } from '@angular/core';
import { QvImgBgDirective } from './qv-img-bg.directive';
import { QvImgDirective } from './qv-img.directive';

const images = [QvImgBgDirective, QvImgDirective];

@NgModule({ imports: images, exports: images })
export class ImagesModule {}
