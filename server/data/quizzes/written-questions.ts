import { FileKind } from '../../../src/core/enums/files';
import { QuestionType, QuizResponseType } from '../../../src/quizzes/data/quizzes.enums';
import { sourceOf } from '../files';
import type { Option, Question } from './questions';

// The first quizzes are written with these. A "+" before an option says that it is right.

type FileOption = [label: string, fileId: number];

const question = (name: string, details: Partial<Question> & Pick<Question, 'answers'>): Question => ({
  id: 0,
  name,
  content: '',
  fileSystemEntryId: 0,
  questionFileType: FileKind.Other,
  questionType: QuestionType.List,
  responseType: QuizResponseType.One,
  ...details,
});

const option = (details: Partial<Option>): Option => ({
  id: 0,
  content: null,
  fileSystemEntryId: null,
  isTrue: false,
  answerLabel: null,
  ...details,
});

const readMark = (text: string) => ({ isTrue: text.startsWith('+'), text: text.replace(/^\+/, '') });

const toText = (marked: string) => {
  const { isTrue, text } = readMark(marked);
  return option({ content: text, isTrue });
};

const toFile = ([marked, fileId]: FileOption, content: string) => {
  const { isTrue, text } = readMark(marked);
  return option({ content, fileSystemEntryId: fileId, answerLabel: text, isTrue });
};

const posterOf = (id: number) => `/api/File/Preview/Video/Thumbnail/${id}`;

export const pick = (name: string, ...options: string[]) => question(name, { answers: options.map(toText) });

export const tick = (name: string, ...options: string[]) =>
  question(name, { answers: options.map(toText), responseType: QuizResponseType.Multiple });

/** In a survey neither is right. */
export const decide = (name: string, answer?: boolean) =>
  question(name, {
    answers: [
      option({ content: 'True', isTrue: answer === true }),
      option({ content: 'False', isTrue: answer === false }),
    ],
    responseType: QuizResponseType.Bool,
  });

export const pickPhoto = (name: string, ...options: FileOption[]) =>
  question(name, {
    answers: options.map(each => toFile(each, sourceOf({ id: each[1] }))),
    questionType: QuestionType.Photo,
  });

export const pickVideo = (name: string, ...options: FileOption[]) =>
  question(name, {
    answers: options.map(each => toFile(each, posterOf(each[1]))),
    questionType: QuestionType.Video,
  });

export const write = (name: string) =>
  question(name, { answers: [option({ isTrue: true })], questionType: QuestionType.Text });

export const draw = (name: string, fileId: number) =>
  question(name, {
    answers: [option({ content: sourceOf({ id: fileId }), fileSystemEntryId: fileId, isTrue: true })],
    questionType: QuestionType.Drawn,
  });

export const withPhoto = (fileId: number, asked: Question): Question => ({
  ...asked,
  content: sourceOf({ id: fileId }),
  fileSystemEntryId: fileId,
  questionFileType: FileKind.Image,
});

export const withVideo = (fileId: number, asked: Question): Question => ({
  ...asked,
  content: posterOf(fileId),
  fileSystemEntryId: fileId,
  questionFileType: FileKind.Video,
});
