import { membersStartingWith, menuOpenedBy, pastedHtml, readField } from './field-text';
import { RichContentMenuType } from './rich-content-menu-type';

const { Callout, Command } = RichContentMenuType;

describe('the text of the message field', () => {
  it.each([
    ['  word ', 'word'],
    ['one\r\ntwo\n\nthree\n', 'one<br>two<br><br>three'],
    ['a \t\u00a0 b', 'a b'],
    ['<img src=x> &copy;', '&lt;img src=x&gt; &amp;copy;'],
    [' \n ', ''],
  ])('takes %j from the clipboard as %j', (text, html) => {
    expect(pastedHtml(text)).toBe(html);
  });

  it('reads mentions without what an add-on of the browser has written into them', () => {
    const field = document.createElement('div');
    const mention = '<span data-id="2" class="callout" contenteditable="false">@Ann&nbsp;</span>';
    field.innerHTML = mention
      .replace('callout"', 'callout seen" data-add-on="7"')
      .replace('">@', '" style="color: red">@');
    expect(readField(field)).toBe(mention);
  });

  it.each([
    ['@', '', '@', Callout],
    ['@', 'Hi\u00a0', 'Hi\u00a0@', Callout],
    ['@', 'Hi\n', 'Hi@', Callout],
    ['@', 'maya', 'maya@', null],
    ['@', '', '@Hi', null],
    ['/', '', '/', Command],
    ['/', 'and ', 'and /', null],
    ['a', '', 'a', null],
  ])('answers %j after %j in %j with menu %j', (character, before, whole, menu) => {
    expect(menuOpenedBy(character, before, whole)).toBe(menu);
  });

  it('finds members by the beginning of either name, in any letter case', () => {
    const members = [{ firstName: 'Anton', lastName: 'Volkov' }, { lastName: 'Anders' }, { firstName: 'Joanna' }];
    expect(membersStartingWith(members, 'aN')).toEqual(members.slice(0, 2));
    expect(membersStartingWith(members, '')).toEqual(members);
  });
});
