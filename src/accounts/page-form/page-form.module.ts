import { NgModule } from '@angular/core';
import { LogoComponent } from './logo.component';
import { PageFormComponent } from './page-form.component';

@NgModule({ imports: [LogoComponent, PageFormComponent], exports: [LogoComponent, PageFormComponent] })
export class PageFormModule {}
