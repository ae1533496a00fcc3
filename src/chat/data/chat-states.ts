import { ChatLayoutState } from './chat-layout.state';
import { ChatState } from './chat.state';

export const ChatStates = [ChatLayoutState, ChatState];
