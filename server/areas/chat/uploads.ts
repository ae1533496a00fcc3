import { SendStatus } from '../../../src/core/enums/chat';
import type { AttachedFile } from '../../../src/core/models/attached-file';
import { bindFile, toAttachment } from '../../data/chat/attachments';
import { conversationsOf } from '../../data/chat/conversations';
import { fileByUuid, removeFiles, storeFile } from '../../data/files';
import type { Person } from '../../data/people';
import { now } from '../../data/time';
import { list, read, record, text } from '../../input';
import { allow, refuse } from '../../refusal';
import type { Area } from '../../service';
import { readUpload } from '../../upload';
import type { Wire } from '../../wire';
import { markChanged } from './changes';

const largestFile = 20 * 1024 * 1024;

/** A file finds its message by its uuid, whichever of the two comes first. */
export const uploads: Area = (api, { world, hub }) => {
  function announcementOf(person: Person, uuid: string) {
    for (const conversation of conversationsOf(world, person.id)) {
      for (const message of conversation.messages) {
        const attachment = message.attachments.find(other => other.uuid === uuid);
        if (attachment) return { conversation, message, attachment };
      }
    }
    return undefined;
  }

  function receive(person: Person, body: unknown) {
    const { file, model } = readUpload(body);
    const { uuid } = read(model, { uuid: text });
    if (file.bytes.length > largestFile) refuse(413, 'The file is larger than 20 MB.');
    const former = fileByUuid(world, uuid);
    const announced = announcementOf(person, uuid);
    const ownerId = former ? former.ownerId : (announced?.message.senderId ?? person.id);
    allow(ownerId === person.id, 'This file belongs to somebody else.');
    if (former) return asStored(model);

    const stored = storeFile(world, { ...file, ownerId });
    if (!announced) return asStored(model);
    const { conversation, message, attachment } = announced;
    bindFile(attachment, stored, conversation.id);
    attachment.updateTime = now();
    markChanged(message);
    const news = toAttachment(message, attachment);
    hub.send(conversation.personIds, 'UploadedAttachment', [news, conversation.id, person.id]);
    return asStored(model);
  }

  /** The person's file that no message has yet. */
  function expected(person: Person, model: unknown) {
    const file = fileByUuid(world, read(model, { uuid: text }).uuid);
    return file?.ownerId === person.id && !file.conversationId ? file : undefined;
  }

  api.post('/Chat/Upload', ({ person, body }) => receive(person, body));
  api.post('/File/PostExpectedAttachment', ({ person, body }) => receive(person, body));

  api.post('/File/RemoveExpectedAttachment', ({ person, body }) => {
    const unwanted = expected(person, body);
    removeFiles(world, file => file === unwanted);
  });

  api.post('/File/ConfirmExpectedAttachments', ({ person, body }) => {
    const models = list(record)(body) ? body : refuse(400, 'The request needs a list of files.');
    return models.filter(model => expected(person, model)).map(asStored);
  });
};

const asStored = (model: object): Wire<AttachedFile> => ({
  ...model,
  file: undefined,
  status: SendStatus.Sent,
  percents: 100,
});
