import { NgModule } from '@angular/core';
import { TermsAndConditionsService } from './data/terms-and-conditions.service';

@NgModule({ providers: [TermsAndConditionsService] })
export class TermsAndConditionsModule {}
