import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { GenerateOperationsInfoComponent } from './generate-operations-info.component';
import { GenerateOperationsInfoState } from './generate-operations-info.state';

@NgModule({
  imports: [GenerateOperationsInfoComponent],
  exports: [GenerateOperationsInfoComponent],
  providers: [provideStates([GenerateOperationsInfoState])],
})
export class GenerateOperationsInfoModule {}
