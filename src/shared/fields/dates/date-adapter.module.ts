import { NgModule } from '@angular/core';
import { dateProviders } from './date-providers';

/** For screens that use the kit's date picker directly. */
@NgModule({ providers: dateProviders })
export class DateAdapterModule {}
