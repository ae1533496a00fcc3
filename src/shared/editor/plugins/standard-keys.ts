import { baseKeymap, chainCommands, exitCode } from 'prosemirror-commands';
import { redo, undo } from 'prosemirror-history';
import { keymap } from 'prosemirror-keymap';
import { liftListItem, sinkListItem, splitListItem } from 'prosemirror-schema-list';
import type { Command } from 'prosemirror-state';
import { EditorCommands } from '../commands/editor-commands';
import { EditorSchema } from '../document/editor-schema';
import { BrowserHelper } from '~/core/helpers/browser.helper';

const { hard_break, list_item } = EditorSchema.nodes;

const insertHardBreak: Command = ({ tr }, dispatch) => {
  dispatch?.(tr.replaceSelectionWith(hard_break.create()).scrollIntoView());
  return true;
};

export function createStandardKeymap() {
  return keymap({
    ...baseKeymap,
    'Mod-b': EditorCommands.bold.apply(),
    'Mod-i': EditorCommands.italic.apply(),
    'Mod-u': EditorCommands.underline.apply(),
    'Mod-`': EditorCommands.code.apply(),
    '@': EditorCommands.userTag.apply(),
    Enter: chainCommands(splitListItem(list_item), baseKeymap['Enter']),
    'Shift-Enter': chainCommands(exitCode, insertHardBreak),
    'Mod-[': liftListItem(list_item),
    'Mod-]': sinkListItem(list_item),
    Tab: sinkListItem(list_item),
    'Mod-z': undo,
    [BrowserHelper.isApple() ? 'Shift-Mod-z' : 'Mod-y']: redo,
  });
}
