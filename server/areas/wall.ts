import { PermissionSection } from '../../src/core/enums/access';
import { photoOf } from '../data/records';
import { can } from '../data/rights';
import type { Post } from '../data/wall';
import { personById } from '../data/world';
import { list, optional, read, text, whole } from '../input';
import type { Area } from '../service';

const pageSize = 20;

export const wall: Area = (api, { world }) => {
  const toPost = (post: Post) => {
    const author = personById(world, post.personId)!;
    return {
      ...post,
      personName: `${author.firstName} ${author.lastName}`,
      personPhoto: photoOf(author),
      updateTime: post.createDate,
      indexNumber: post.id,
      sendDate: null,
      externalLinks: null,
      isPermanentlyDeleted: false,
    };
  };

  api.post('/DashboardPost/Search', ({ person, body }) => {
    const { query, skip, parentCommentIds } = read(body, {
      query: optional(text),
      skip: optional(whole),
      parentCommentIds: optional(list(whole)),
    });
    const term = (query ?? '').toLowerCase();
    return world.posts
      .filter(({ programId }) => programId === person.currentProgramId)
      .filter(({ programId }) => can(world, person, programId, PermissionSection.DashboardModule))
      .filter(({ id }) => !parentCommentIds?.length || parentCommentIds.includes(id))
      .map(toPost)
      .filter(({ comment, personName }) => `${comment} ${personName}`.toLowerCase().includes(term))
      .sort((one, other) => other.createDate - one.createDate)
      .slice(skip ?? 0, (skip ?? 0) + pageSize);
  });
};
