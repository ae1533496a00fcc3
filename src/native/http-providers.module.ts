import { NgModule } from '@angular/core';
import { platformServiceSet } from './platform-service-sets';

@NgModule({ providers: platformServiceSet.http })
export class HttpProvidersModule {}
