import { NgModule } from '@angular/core';
import { AutoRedirectionDefaultComponent } from './auto-redirection-default.component';

@NgModule({ imports: [AutoRedirectionDefaultComponent], exports: [AutoRedirectionDefaultComponent] })
export class AutoRedirectionDefaultModule {}
