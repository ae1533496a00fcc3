import { ParseTaskStatus } from '../../../src/files/data/files.enums';
import type { ParseTask } from '../../../src/files/data/parse-task';
import { sourceOf, storeFile } from '../../data/files';
import type { Parse } from '../../data/library/tasks';
import type { Person } from '../../data/people';
import { drawSlide } from '../../data/slide';
import { nextId } from '../../data/world';
import { idIn } from '../../input';
import { found, refuse } from '../../refusal';
import type { Area } from '../../service';
import type { Wire } from '../../wire';
import { entryFor } from './access';

const documentTypes = /^application\/(pdf|octet-stream|vnd\.)/;
const slidesOfPresentation = 3;

/** Nothing is read but the number of pages: each slide shows its own. */
export const slides: Area = (api, { world }) => {
  function begin({ id: personId }: Person, bytes: Buffer) {
    const slides = Array.from({ length: countPages(bytes) }, (_, place) => {
      const name = `Slide ${place + 1}.png`;
      return sourceOf(storeFile(world, { name, type: 'image/png', bytes: drawSlide(place + 1) }));
    });
    const parse = { id: nextId(world.parses), personId, slides, questionsUntilDone: 1 };
    world.parses.push(parse);
    return toTask(parse);
  }

  const parseFor = (person: Person, params: unknown) =>
    found(
      world.parses.find(({ id, personId }) => id === idIn(params) && personId === person.id),
      'There is no such task.',
    );

  api.addContentTypeParser(documentTypes, { parseAs: 'buffer' }, (_, body, done) => done(null, body));

  api.post('/FileParse/ParseFile', ({ person, body }) =>
    begin(person, Buffer.isBuffer(body) ? body : refuse(400, 'The request needs a document.')),
  );

  api.post('/FileParse/ParseFileById/:id', ({ person, params }) =>
    begin(person, found(entryFor(world, person, idIn(params)).file, 'A folder has no slides.').bytes),
  );

  api.get('/ExecuteTask/Get/:id', ({ person, params }) => {
    const parse = parseFor(person, params);
    if (parse.questionsUntilDone) parse.questionsUntilDone--;
    return toTask(parse);
  });

  api.get('/FileParse/GetSlides/:id', ({ person, params }) =>
    parseFor(person, params).slides.map(content => ({ content })),
  );
};

function countPages(bytes: Buffer) {
  const content = bytes.toString('latin1');
  if (content.startsWith('%PDF')) return content.match(/\/Type\s*\/Page\b/g)?.length ?? 1;
  return content.startsWith('PK') ? slidesOfPresentation : 0;
}

function toTask({ id, slides, questionsUntilDone }: Parse): Wire<ParseTask> {
  if (questionsUntilDone) return { id, taskStatus: ParseTaskStatus.Parsing };
  return { id, taskStatus: slides.length ? ParseTaskStatus.End : ParseTaskStatus.Error };
}
