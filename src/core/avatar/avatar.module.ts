import { NgModule } from '@angular/core';
import { AvatarInnerComponent } from './avatar-inner.component';

@NgModule({ imports: [AvatarInnerComponent], exports: [AvatarInnerComponent] })
export class AvatarModule {}
