import { PermissionSection } from '../../src/core/enums/access';
import { isFound } from '../../src/core/helpers/name-search';
import { can } from '../data/rights';
import { toPost } from '../data/wall';
import { list, optional, read, text, whole } from '../input';
import type { Area } from '../service';

const pageSize = 20;

export const wall: Area = (api, { world }) => {
  api.post('/DashboardPost/Search', ({ person, body }) => {
    const { query, skip, parentCommentIds } = read(body, {
      query: optional(text),
      skip: optional(whole),
      parentCommentIds: optional(list(whole)),
    });
    return world.posts
      .filter(({ programId }) => programId === person.currentProgramId)
      .filter(({ programId }) => can(world, person, programId, PermissionSection.DashboardModule))
      .filter(({ id }) => !parentCommentIds?.length || parentCommentIds.includes(id))
      .sort((one, other) => other.createDate - one.createDate)
      .map(post => toPost(world, post))
      .filter(({ comment, personName }) => isFound(query, comment, personName))
      .slice(skip ?? 0, (skip ?? 0) + pageSize);
  });
};
