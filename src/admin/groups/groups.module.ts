import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';

@NgModule({ imports: [RouterModule.forChild([{ path: '', children: [] }])] })
export class GroupsModule {}
