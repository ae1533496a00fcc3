import { NgModule } from '@angular/core';
import { PlatformServiceSets } from './platform-service-sets';

@NgModule({ providers: [PlatformServiceSets.services, PlatformServiceSets.pluginRoles] })
export class NativeModule {}
