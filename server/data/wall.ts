import type { DashboardPost } from '../../src/core/models/dashboard-post';
import type { Wire } from '../wire';
import { northHarbour } from './teams';
import { daysAgo } from './time';
import { personById, type World } from './world';

export interface Post {
  id: number;
  programId: number;
  personId: number;
  comment: string;
  createDate: number;
  isFavorite: boolean;
  isDisableComments: boolean;
  isSendEmails: boolean;
  conversationId: number | null;
}

const posts: [number, string, number][] = [
  [101, '<p>Three points against Eastbrook. Thank you all, on the pitch and beside it!</p>', 13],
  [104, '<p>The new shirts have arrived. Pick yours up at the office until Friday.</p>', 9],
  [112, '<p>Bus times for Saturday: we leave at <b>8:15</b> sharp and are back at about 15:00.</p>', 1.5],
];

export const commentedPost = { id: 701, conversationId: 402 };

export const createPosts = (): Post[] =>
  posts.map(([personId, comment, days], index) => ({
    id: 699 + index,
    programId: northHarbour,
    personId,
    comment,
    createDate: daysAgo(days),
    isFavorite: false,
    isDisableComments: 699 + index !== commentedPost.id,
    isSendEmails: false,
    conversationId: 699 + index === commentedPost.id ? commentedPost.conversationId : null,
  }));

export function toPost(world: World, post: Post): Wire<DashboardPost> {
  const author = personById(world, post.personId)!;
  return {
    ...post,
    personName: `${author.firstName} ${author.lastName}`,
    personPhoto: author.photo,
    updateTime: post.createDate,
    indexNumber: post.id,
    sendDate: null,
    externalLinks: null,
    isPermanentlyDeleted: false,
  };
}
