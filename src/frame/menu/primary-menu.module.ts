import { NgModule } from '@angular/core';
import { PrimaryMenuCollapserComponent } from './primary-menu-collapser.component';
import { PrimaryMenuComponent } from './primary-menu.component';

const menu = [PrimaryMenuCollapserComponent, PrimaryMenuComponent];

@NgModule({ imports: menu, exports: menu })
export class PrimaryMenuModule {}
