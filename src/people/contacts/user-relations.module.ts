import { NgModule } from '@angular/core';
import { provideStates } from '@ngxs/store';
import { UserRelationsComponent } from './user-relations.component';
import { RelationCreationState } from '~/people/data/relation-creation.state';
import { UserRelationsState } from '~/people/data/user-relations.state';

/** Offers `zel-user-relations`. */
@NgModule({
  imports: [UserRelationsComponent],
  providers: [provideStates([RelationCreationState, UserRelationsState])],
  exports: [UserRelationsComponent],
})
export class UserRelationsModule {}
