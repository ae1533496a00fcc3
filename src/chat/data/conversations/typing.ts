import type { ConversationsContext } from './conversations-state.model';
import { RemoveTyping } from '../chat-conversations.actions';

type Typist = RemoveTyping['payload'];

/** Milliseconds after the last key press for which somebody counts as typing. */
const typingLifetime = 3_000;

export function addTyping(context: ConversationsContext, typist: Typist) {
  if (typist.conversationId !== context.getState().currentId) return;
  const timeoutId = window.setTimeout(() => context.dispatch(new RemoveTyping(typist)), typingLifetime);
  context.patchState({ typing: [...dismiss(context, typist), { personId: typist.personId, timeoutId }] });
}

export function removeTyping(context: ConversationsContext, typist: Typist) {
  if (typist.conversationId === context.getState().currentId) context.patchState({ typing: dismiss(context, typist) });
}

export function clearTyping({ getState, patchState }: ConversationsContext) {
  getState().typing.forEach(({ timeoutId }) => clearTimeout(timeoutId));
  patchState({ typing: [] });
}

/** Stops the person's timer, and answers with the others. */
function dismiss({ getState }: ConversationsContext, { personId }: Typist) {
  const { typing } = getState();
  clearTimeout(typing.find(entry => entry.personId === personId)?.timeoutId);
  return typing.filter(entry => entry.personId !== personId);
}
