import { NotificationType } from '../../../src/core/enums/notifications';
import { notify } from '../../changes';
import type { Conversation } from '../../data/chat/conversations';
import type { Message } from '../../data/chat/messages';
import { fullNameOf } from '../../data/people';
import { postById } from '../../data/wall/posts';
import { personById } from '../../data/world';
import type { Service } from '../../service';

/** Told are the post's author and all who have commented on it. */
export function tellOfComment(
  service: Service,
  conversation: Conversation,
  { senderId, uuid, body, createTime }: Message,
) {
  const { world } = service;
  const post = postById(world, conversation.featureId!);
  if (!post) return;
  const talking = new Set([post.personId, ...conversation.messages.map(message => message.senderId)]);
  const receiverIds = conversation.personIds.filter(id => id !== senderId && talking.has(id));
  notify(service, receiverIds, {
    programId: post.programId,
    notificationType: NotificationType.DashboardComment,
    title: fullNameOf(personById(world, senderId)!),
    detail: body || 'Sent a file.',
    createTime,
    routeParams: [post.id],
    extraInfo: JSON.stringify({ data: uuid }),
    senderId,
  });
}
