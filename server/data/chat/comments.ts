import { MessageReactionKind } from '../../../src/core/enums/chat';
import { FeatureKind } from '../../../src/core/enums/features';
import { northHarbour } from '../teams';
import { hoursAgo } from '../time';
import { commentedPost } from '../wall';
import { mention } from './message-text';
import type { Talk } from './talk';

const [maya, jonas, ingrid, tessa, emil, katrin] = [101, 102, 103, 112, 114, 129];

/** Eight, which is one more than a post shows at first. */
export const comments = (): Talk => ({
  id: commentedPost.conversationId,
  feature: [FeatureKind.Dashboard, commentedPost.id],
  personIds: [tessa],
  groupIds: [northHarbour * 1000],
  said: [
    [hoursAgo(34), ingrid, 'Is there room for parents on the bus?'],
    [hoursAgo(33), tessa, 'Six seats, first come, first served.'],
    [hoursAgo(32), katrin, 'One for me, please.'],
    [hoursAgo(31), ingrid, 'And one for me.', { reactions: { [MessageReactionKind.ThumbsUp]: [tessa] } }],
    [hoursAgo(24), jonas, 'Do we stop for lunch on the way back?'],
    [hoursAgo(23), maya, `No, ${mention(jonas, 'Jonas Lind')}, bring sandwiches.`],
    [hoursAgo(8), tessa, 'The route: https://example.org/grounds/eastfield-school'],
    [hoursAgo(5), emil, 'The bus driver asks for the number of children.'],
  ],
});
