import { NgModule } from '@angular/core';
import { platformServiceSet } from './platform-service-sets';

@NgModule({ providers: [platformServiceSet.services, platformServiceSet.pluginRoles] })
export class NativeModule {}
