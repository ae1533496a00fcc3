import { NgModule } from '@angular/core';
import { PlatformServiceSets } from './platform-service-sets';

@NgModule({ providers: PlatformServiceSets.http })
export class HttpProvidersModule {}
