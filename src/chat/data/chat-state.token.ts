import { StateToken } from '@ngxs/store';
import type { ChatStateModel } from './chat-state.model';

export const CHAT_STATE = new StateToken<ChatStateModel>('chatState');
