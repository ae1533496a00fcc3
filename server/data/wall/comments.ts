import { AccessFlag, PermissionSection as Section } from '../../../src/core/enums/access';
import { ConversationType } from '../../../src/core/enums/chat';
import { FeatureKind } from '../../../src/core/enums/features';
import { addConversation, type Conversation } from '../chat/conversations';
import { whoCan } from '../rights';
import type { Access } from '../roles';
import { rolesOf, type World } from '../world';
import type { Post } from './posts';

const viewsComments = ({ feature, access }: Access) =>
  feature === Section.DashboardCommentsSection && !!(access & AccessFlag.View);

/** Gives a post the conversation that holds its comments. It is for those whose role lets them view comments. */
export function openComments(world: World, post: Post, details: Partial<Conversation> = {}) {
  const { id, programId, personId, createDate } = post;
  const conversation = addConversation(world, {
    type: ConversationType.Feature,
    featureType: FeatureKind.Dashboard,
    featureId: id,
    programId,
    creatorId: personId,
    personIds: whoCan(world, programId, Section.DashboardCommentsSection),
    groupIds: rolesOf(world, programId).flatMap(({ accesses, groupId }) =>
      accesses.some(viewsComments) ? groupId : [],
    ),
    createTime: createDate,
    updateTime: createDate,
    ...details,
  });
  post.conversationId = conversation.id;
  return conversation;
}
