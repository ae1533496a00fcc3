import type { Area } from '../../service';
import { attachments } from './attachments';
import { conversations } from './conversations';
import { creation } from './creation';
import { history } from './history';
import { lists } from './lists';
import { reactions } from './reactions';
import { reading } from './reading';
import { requests } from './requests';
import { saved } from './saved';
import { uploads } from './uploads';
import { writing } from './writing';

const parts = [
  lists,
  creation,
  conversations,
  history,
  writing,
  reading,
  requests,
  reactions,
  saved,
  uploads,
  attachments,
];

export const chat: Area = (api, service) => parts.forEach(addPart => addPart(api, service));
