import { ChatLayoutState } from './chat-layout.state';
import { ChatNavigationState } from './chat-navigation.state';
import { ChatState } from './chat.state';

export const ChatStates = [ChatLayoutState, ChatNavigationState, ChatState];
