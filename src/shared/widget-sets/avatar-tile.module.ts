import { NgModule } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatIconModule } from '@angular/material/icon';
import { AvatarModule } from '~/core/avatar/avatar-inner.component';
import { MediaDirectivesModule } from '~/core/gestures/media-directives.module';
import { PipesModule } from '~/core/pipes/pipes.module';

@NgModule({ exports: [AvatarModule, MatButtonModule, MatIconModule, MediaDirectivesModule, PipesModule] })
export class AvatarTileModule {}
