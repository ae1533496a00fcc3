import { NgModule } from '@angular/core';
import { EmptyStateComponent } from './empty-state.component';

@NgModule({ imports: [EmptyStateComponent], exports: [EmptyStateComponent] })
export class EmptyStateModule {}
