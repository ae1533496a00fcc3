import { MessageReactionKind } from '../../../src/core/enums/chat';
import { addReaction, toReaction } from '../../data/chat/messages';
import { idIn, oneOf, read, whole } from '../../input';
import { allow } from '../../refusal';
import type { Area } from '../../service';
import { messageFor } from './access';
import { markChanged } from './changes';

/** A second press that overtakes the first one's event changes nothing. */
export const reactions: Area = (api, { world, hub }) => {
  api.post('/Message/AddReaction', ({ person, body }) => {
    const { messageId, react } = read(body, { messageId: whole, react: oneOf(MessageReactionKind) });
    const { conversation, message } = messageFor(world, person, messageId);
    if (message.reactions.some(given => given.personId === person.id && given.react === react)) return;
    const reaction = addReaction(message, person.id, react);
    markChanged(message);
    hub.send(conversation.personIds, 'AddMessageReaction', toReaction(message, reaction));
  });

  api.get('/Message/DeleteReaction/:id/:reactionId', ({ person, params }) => {
    const { conversation, message } = messageFor(world, person, idIn(params));
    const reaction = message.reactions.find(({ id }) => id === idIn(params, 'reactionId'));
    if (!reaction) return;
    allow(reaction.personId === person.id, 'This is somebody else’s reaction.');
    message.reactions = message.reactions.filter(other => other !== reaction);
    markChanged(message);
    hub.send(conversation.personIds, 'DeleteMessageReaction', reaction.id);
  });
};
