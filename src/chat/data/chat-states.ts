import { chatChildStates } from './chat-child-states';
import { ChatNavigationState } from './chat-navigation.state';
import { ChatState } from './chat.state';

export const ChatStates = [ChatState, ...chatChildStates, ChatNavigationState];
