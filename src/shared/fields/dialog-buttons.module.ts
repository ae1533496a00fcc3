import { NgModule } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatDialogModule } from '@angular/material/dialog';
import { SharedTranslationModule } from '~/core/texts/shared-translation.module';
import { SharedCommonModule } from '~/shared/widget-sets/shared-common.module';

@NgModule({ exports: [MatButtonModule, MatDialogModule, SharedCommonModule, SharedTranslationModule] })
export class DialogButtonsModule {}
