import { createPropertySelectors, createSelector } from '@ngxs/store';
import { UserRelationsState, type UserRelationsStateModel } from './user-relations.state';

const slice = createPropertySelectors<UserRelationsStateModel>(UserRelationsState);

export class UserRelationsSelectors {
  static readonly ownerId = slice.ownerId;
  static readonly status = slice.status;
  static readonly userRelations = slice.userRelations;
  static readonly emails = createSelector([slice.userRelations], contacts => contacts.map(({ email }) => email));
}
