import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { NotificationType } from '../../../src/core/enums/notifications';
import { isFound } from '../../../src/core/helpers/name-search';
import type { DashboardPost } from '../../../src/core/models/dashboard-post';
import { notify } from '../../changes';
import { conversationById } from '../../data/chat/conversations';
import { textsBetweenTags } from '../../data/chat/message-text';
import { sourceOf, storeFile } from '../../data/files';
import { fullNameOf, type Person } from '../../data/people';
import { can, teamFor, whoCan } from '../../data/rights';
import { now } from '../../data/time';
import { openComments } from '../../data/wall/comments';
import {
  addPost,
  erase,
  inWallOrder,
  opened,
  postById,
  postsOf,
  previewsFor,
  toPost,
  type Post,
} from '../../data/wall/posts';
import { filled, flag, idIn, list, optional, read, text, whole } from '../../input';
import { allow, found, refuse } from '../../refusal';
import { pageOf, readSearch } from '../../search';
import type { Area } from '../../service';
import { readUpload } from '../../upload';
import type { Wire } from '../../wire';
import { dismiss } from '../chat/changes';

const { Edit, Create, Delete } = AccessFlag;

const usualPage = 20;
/** In milliseconds. */
const readingOfLinks = 1000;

const readText = (body: unknown) =>
  read(body, { comment: filled, isDisableComments: optional(flag), isSendEmails: optional(flag) });

const textOf = ({ comment }: Wire<DashboardPost>) => textsBetweenTags(comment ?? '').join('');

export const posts: Area = (api, service) => {
  const { world, hub } = service;

  const readersOf = ({ programId }: Post) => whoCan(world, programId, Section.DashboardModule);
  const tell = (post: Post) => hub.send(readersOf(post), 'SendPost', toPost(world, post));

  function postFor(person: Person, id: number, flag: AccessFlag) {
    const post = found(postById(world, id), 'This post no longer exists.');
    allow(can(world, person, post.programId, Section.DashboardModule, flag));
    return post;
  }

  /** The previews of its links come later. */
  function publish(post: Post) {
    if (!post.isDisableComments && !post.conversationId) openComments(world, post);
    tell(post);
    setTimeout(() => previewLinks(post), readingOfLinks).unref();
    return toPost(world, post);
  }

  function notifyReaders(author: Person, post: Post) {
    const others = readersOf(post).filter(id => id !== author.id);
    notify(service, others, {
      programId: post.programId,
      notificationType: NotificationType.Dashboard,
      title: 'New post',
      detail: `${fullNameOf(author)} has written on the wall.`,
      createTime: post.createDate,
      routeParams: [post.id],
      senderId: author.id,
    });
  }

  function previewLinks(post: Post) {
    const externalLinks = previewsFor(post.comment);
    if (externalLinks === post.externalLinks) return;
    Object.assign(post, { externalLinks, updateTime: now() });
    hub.send(readersOf(post), 'UpdateExternalLinks', [post.id, externalLinks ?? '']);
  }

  api.post('/DashboardPost/Search', ({ person, body }) => {
    const search = readSearch(body);
    const { parentCommentIds: ids } = read(body, { parentCommentIds: optional(list(whole)) });
    const teamId = person.currentProgramId;
    const rows = can(world, person, teamId, Section.DashboardModule) ? postsOf(world, teamId) : [];
    const hits = rows
      .filter(({ id }) => !ids?.length || ids.includes(id))
      .sort(inWallOrder)
      .map(post => toPost(world, post))
      .filter(post => isFound(search.query, textOf(post), post.personName));
    return pageOf(hits, { ...search, limit: search.limit || usualPage });
  });

  api.post('/DashboardPost/Create', ({ person, body }) => {
    const { id: programId } = teamFor(world, person, Section.DashboardModule, Create);
    const meant = read(body, { programId: optional(whole) });
    if (meant.programId && meant.programId !== programId) refuse(409, 'Another team is open.');
    const { comment, isDisableComments, isSendEmails } = readText(body);
    const post = addPost(world, {
      programId,
      personId: person.id,
      comment,
      fileIds: opened(world, person, comment),
      isDisableComments: !!isDisableComments,
      isSendEmails: !!isSendEmails,
    });
    notifyReaders(person, post);
    return publish(post);
  });

  api.put('/DashboardPost/Update', ({ person, body }) => {
    const post = postFor(person, read(body, { id: whole }).id, Edit);
    const { comment, isDisableComments, isSendEmails } = readText(body);
    Object.assign(post, {
      comment,
      fileIds: opened(world, person, comment, post.fileIds),
      isDisableComments: isDisableComments ?? post.isDisableComments,
      isSendEmails: isSendEmails ?? post.isSendEmails,
      updateTime: now(),
    });
    return publish(post);
  });

  api.delete('/DashboardPost/:id', ({ person, params }) => {
    const post = postFor(person, idIn(params), Delete);
    const comments = post.conversationId && conversationById(world, post.conversationId);
    if (comments) dismiss(service, comments, comments.personIds);
    erase(post);
    hub.send(readersOf(post), 'DeletePost', post.id);
  });

  /** A team has one featured post. Answers with all whose mark has changed. */
  api.put('/DashboardPost/SetFavorite', ({ person, body }) => {
    const { id, isFavorite } = read(body, { id: whole, isFavorite: flag });
    const post = postFor(person, id, Edit);
    const changed = postsOf(world, post.programId).filter(other =>
      other === post ? other.isFavorite !== isFavorite : isFavorite && other.isFavorite,
    );
    for (const other of changed) Object.assign(other, { isFavorite: other === post && isFavorite, updateTime: now() });
    tell(post);
    return changed.map(({ id, isFavorite }) => ({ id, isFavorite }));
  });

  /** Only the date is kept. */
  api.get('/DashboardPost/SendEmails/:id', ({ person, params }) => {
    const post = Object.assign(postFor(person, idIn(params), Edit), { sendDate: now(), updateTime: now() });
    return [toPost(world, post)];
  });

  /** A picture that was pasted into the text, which names it by an address of the writer's page until now. */
  api.post('/DashboardPost/Upload/:id', ({ person, params, body }) => {
    const post = postFor(person, idIn(params), Edit);
    const { file, model } = readUpload(body);
    const { uuid } = read(model, { uuid: text });
    const stored = storeFile(world, { ...file, ownerId: person.id });
    post.comment = post.comment.replace(/blob:[^"]+/g, address =>
      address.endsWith(`/${uuid}`) ? `${sourceOf(stored)}/` : address,
    );
    post.updateTime = now();
    hub.send(readersOf(post), 'UpdatePostComment', [post.id, post.comment]);
    return model;
  });
};
