import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { IpcState } from './ipc.state';

@NgModule({ providers: [provideStates([IpcState])] })
export class IpcModule {}
