import { StateToken } from '@ngxs/store';
import type { ChatStateModel } from './chat.state';

export const CHAT_STATE = new StateToken<ChatStateModel>('chatState');
