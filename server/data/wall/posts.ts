import { PermissionSection as Section } from '../../../src/core/enums/access';
import type { DashboardPost } from '../../../src/core/models/dashboard-post';
import type { Wire } from '../../wire';
import { previewsOfLinks } from '../chat/message-text';
import { entryById } from '../library/entries';
import { accessTo } from '../library/sharing';
import { fullNameOf, type Person } from '../people';
import { can } from '../rights';
import { now } from '../time';
import { nextId, personById, type World } from '../world';

export interface Post {
  id: number;
  programId: number;
  /** The author. */
  personId: number;
  comment: string;
  /** The library's files that its text opens to all who may view the wall. */
  fileIds: number[];
  /** Previews of its links, in the markup of messages. */
  externalLinks: string | null;
  isFavorite: boolean;
  isDisableComments: boolean;
  isSendEmails: boolean;
  sendDate: number | null;
  /** It holds the comments; a post on which nobody could ever comment has none. */
  conversationId: number | null;
  isPermanentlyDeleted: boolean;
  createDate: number;
  updateTime: number;
}

export type NewPost = Partial<Post> & Pick<Post, 'programId' | 'personId' | 'comment'>;

export function addPost(world: World, details: NewPost) {
  const createDate = details.createDate ?? now();
  const post: Post = {
    id: nextId(world.posts),
    fileIds: [],
    externalLinks: null,
    isFavorite: false,
    isDisableComments: false,
    isSendEmails: false,
    sendDate: null,
    conversationId: null,
    isPermanentlyDeleted: false,
    createDate,
    updateTime: createDate,
    ...details,
  };
  world.posts.push(post);
  return post;
}

export const postsOf = (world: World, programId: number | null) =>
  world.posts.filter(post => post.programId === programId && !post.isPermanentlyDeleted);

export const postById = (world: World, id: number) =>
  world.posts.find(post => post.id === id && !post.isPermanentlyDeleted);

/** The featured one, then the newest first. */
export const inWallOrder = (one: Post, other: Post) =>
  Number(other.isFavorite) - Number(one.isFavorite) || other.createDate - one.createDate || other.id - one.id;

/** Of the addresses that its links lead to, and of those written out. */
export function previewsFor(comment: string) {
  const targets = [...comment.matchAll(/<a [^>]*href="(https?:[^"]*)"/g)].map(([, address]) => address);
  return previewsOfLinks([...targets, comment].join(' ')) || null;
}

export const fileIdsIn = (comment: string) =>
  [...comment.matchAll(/\/api\/File\/(?:[a-z]+\/)*(\d+)/gi)].map(([, id]) => Number(id));

/** A text opens to others only what its author may see, or what was open before. */
export function opened(world: World, author: Person, comment: string, before: number[] = []) {
  const isOwn = (id: number) => {
    const entry = entryById(world, id);
    return !!entry && !!accessTo(world, entry, author.id);
  };
  return fileIdsIn(comment).filter(id => before.includes(id) || isOwn(id));
}

export const isOnWall = (world: World, person: Person, fileId: number) =>
  world.posts.some(
    ({ fileIds, programId }) => fileIds.includes(fileId) && can(world, person, programId, Section.DashboardModule),
  );

/** Clients that were away learn of it by the next synchronization. */
export const erase = (post: Post) =>
  Object.assign(post, { comment: '', fileIds: [], externalLinks: null, isPermanentlyDeleted: true, updateTime: now() });

export function toPost(world: World, { fileIds, ...post }: Post): Wire<DashboardPost> {
  const author = personById(world, post.personId)!;
  return { ...post, personName: fullNameOf(author), personPhoto: author.photo, indexNumber: post.id };
}
