import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { ExternalLinksState } from './external-links.state';

@NgModule({ providers: [provideStates([ExternalLinksState])] })
export class ExternalLinksModule {}
