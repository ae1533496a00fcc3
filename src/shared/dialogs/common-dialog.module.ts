import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatDialogModule } from '@angular/material/dialog';
import { SharedTranslationModule } from '~/core/texts/shared-translation.module';

@NgModule({ exports: [CommonModule, MatButtonModule, MatDialogModule, SharedTranslationModule] })
export class CommonDialogModule {}
