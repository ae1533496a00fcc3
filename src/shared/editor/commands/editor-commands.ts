import { AlignCommand } from './align-command';
import type { EditorCommand } from './editor-command';
import {
  FileCommand,
  HyperlinkCommand,
  ImageCommand,
  MaterialCommand,
  QuizLinkCommand,
  TextCommand,
  VideoCommand,
} from './insert-commands';
import { ListCommand } from './list-command';
import { MarkCommand } from './mark-command';
import { UserTagCommand } from './user-tag-command';

export const EditorCommands = {
  bold: new MarkCommand('strong'),
  italic: new MarkCommand('em'),
  code: new MarkCommand('code'),
  underline: new MarkCommand('u'),
  strike: new MarkCommand('s'),
  fontSize: new MarkCommand('fontSize', { isToggle: false }),
  orderedList: new ListCommand('ordered_list'),
  bulletList: new ListCommand('bullet_list'),
  alignLeft: new AlignCommand('left'),
  alignCenter: new AlignCommand('center'),
  alignRight: new AlignCommand('right'),
  alignJustify: new AlignCommand('justify'),
  image: new ImageCommand(),
  video: new VideoCommand(),
  text: new TextCommand(),
  hyperlink: new HyperlinkCommand(),
  file: new FileCommand(),
  quizLink: new QuizLinkCommand(),
  material: new MaterialCommand(),
  userTag: new UserTagCommand(),
};

const commandsByName = new Map<string, EditorCommand>(Object.entries(EditorCommands));

export function findEditorCommand(name: string) {
  return commandsByName.get(name);
}
