import type { FastifyReply } from 'fastify';
import { drawLogo, drawNobody, drawPortrait } from '../data/pictures';
import { firstLogoId } from '../data/teams';
import { personById, teamById } from '../data/world';
import { idIn } from '../input';
import { found } from '../refusal';
import { withoutSession, type Area } from '../service';

const pictureAddresses = [
  '/File/Preview/:id',
  '/File/Preview/:id/*',
  '/File/Free/:id',
  '/File/Free/:id/*',
  '/File/GetPersonAvatar/:id/*',
  '/File/:id/Download',
  '/File/:id/Download/*',
  '/File/:id/Preview',
  '/File/:id/Thumbnail',
  '/File/:id/Thumbnail/*',
];

const previewed = ['.pdf', '.doc', '.docx', '.xls', '.xlsx', '.ppt', '.pptx', '.txt', '.csv'];
const pictures = ['.png', '.jpg', '.jpeg', '.gif', '.webp', '.svg', '.heic'];

export const files: Area = (api, { world }) => {
  const draw = (id: number) => {
    if (id === 0) return drawNobody();
    if (id < firstLogoId) return drawPortrait(found(personById(world, id), 'This image no longer exists.'));
    return drawLogo(found(teamById(world, id - firstLogoId), 'This image no longer exists.'));
  };

  for (const address of pictureAddresses) {
    api.get(address, withoutSession, ({ params }, reply) => sendPicture(reply, draw(idIn(params))));
  }

  api.get('/File/PreviewFileExtensions', () => [...previewed, ...pictures]);
  api.get('/File/ThumbnailFileExtensions', () => ['.pdf', ...pictures]);
};

const sendPicture = (reply: FastifyReply, svg: string) =>
  reply.type('image/svg+xml').header('cache-control', 'private, max-age=3600').send(svg);
