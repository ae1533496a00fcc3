import { existsSync } from 'node:fs';
import { expect, test } from './test';

const field = 'zel-message-send [rich-content]';
const editor = 'zel-chat-message-inline-editor';
const lastMessage = 'chat-history-row:last-child .text';
const viewer = 'zel-lightbox-media-dialog';
const notes = 'user-advanced-info fieldset';
const callWindow = 'zel-video-call';

test('a coach’s day', async ({ tab, step, printedFile }) => {
  const { keyboard, mouse } = tab;
  const openPage = (address: string) => tab.evaluate(address => void (location.hash = `#/zel/${address}`), address);
  const textOf = (selector: string) =>
    tab.evaluate(selector => document.querySelector<HTMLElement>(selector)?.innerText.trim() ?? null, selector);
  const sees = (selector: string, text: string) => expect.poll(() => textOf(selector), selector).toBe(text);
  const isGone = (selector: string) =>
    expect
      .poll(() => tab.evaluate(selector => !document.querySelector(selector)?.checkVisibility(), selector), selector)
      .toBe(true);
  /** Undo and redo: WebKit's driver presses their keys in vain. */
  const edit = (command: 'undo' | 'redo') => tab.evaluate(command => void document.execCommand(command), command);
  const mention = async (name: string) => {
    await keyboard.type(`@${name}`);
    await tab.waitForSelector('[role=listbox] [role=option]');
    await keyboard.press('Enter');
  };

  await step('signs in', async () => {
    await tab.goto('/');
    await tab.click('#login-email-input');
    await keyboard.type('coach');
    await tab.click('#login-password-input');
    await keyboard.type('demo');
    await tab.click('#login-email-submit-btn');
    await tab.click('#teams-page-team-btn-11');
    await tab.waitForSelector('zel main[aria-busy=false]');
  });

  await step('undoes, redoes and deletes a mention that begins a line', async () => {
    await openPage('chat/chats/1');
    await tab.waitForSelector('zel-chat-message');
    await tab.click(field);
    await keyboard.type('Kick-off');
    await keyboard.press('Shift+Enter');
    await mention('an');
    await sees(field, 'Kick-off\n@Anton');
    for (const text of ['Kick-off', 'Kick-off\n@an']) {
      await edit('undo');
      await sees(field, text);
    }
    for (const text of ['Kick-off', 'Kick-off\n@Anton']) {
      await edit('redo');
      await sees(field, text);
    }
    // Safari has no space behind a mention.
    const deleteOne = async () => {
      await keyboard.press('Backspace');
      return textOf(field);
    };
    await expect.poll(deleteOne).toBe('Kick-off');
  });

  await step('sends a line with a mention, and with an emoji that is found by its name', async () => {
    await mention('jo');
    await keyboard.type('ab');
    for (const key of ['ArrowLeft', 'Tab', 'Enter']) await keyboard.press(key);
    const inPicker = (selector: string) =>
      tab.evaluate(
        selector => document.querySelector('emoji-picker')?.shadowRoot?.querySelectorAll(selector).length ?? 0,
        selector,
      );
    await expect.poll(() => inPicker('input:focus')).toBe(1);
    await keyboard.type('soccer');
    await expect.poll(() => inPicker('.tabpanel [role=option]')).toBe(1);
    for (const key of ['ArrowDown', 'Enter']) await keyboard.press(key);
    await expect.poll(() => textOf(field)).toMatch(/^Kick-off\n@Jonas\s+a⚽\ufe0f?b$/u);
    await keyboard.press('Enter');
    await expect.poll(() => textOf(lastMessage)).toMatch(/^Kick-off\n@Jonas\s+a⚽\ufe0f?b$/u);
  });

  await step('edits it, and goes on writing', async () => {
    await keyboard.press('ArrowUp');
    await tab.waitForSelector(`${editor} [contenteditable]`);
    await keyboard.type('c');
    await tab.click(`${editor} [id*=save-btn]`);
    await expect.poll(() => textOf(lastMessage)).toMatch(/bc$/);
    await keyboard.type('See you there');
    await sees(field, 'See you there');
    await keyboard.press('Enter');
    await sees(lastMessage, 'See you there');
    for (const command of ['undo', 'undo', 'undo', 'redo', 'redo', 'redo'] as const) {
      await edit(command);
      expect(await textOf(field), `after ${command}`).not.toMatch(/(Kick-off|See you there)[^]*\1/);
    }
  });

  await step('chooses files with the mouse, opens a picture and a PDF', async () => {
    await openPage('library/my/root');
    await tab.waitForSelector('.board-tile img');
    await mouse.move(800, 700);
    await mouse.down();
    await mouse.move(500, 500);
    await mouse.move(300, 400);
    await mouse.up();
    await tab.waitForSelector('.board-tile.selected');
    expect(await tab.evaluate(() => getSelection()!.toString()), 'selected text').toBe('');

    await tab.click('.board-tile[aria-label="Home ground.jpg"]');
    await keyboard.press('Enter');
    await tab.waitForSelector(`${viewer} .content.shown`);
    await keyboard.press('Escape');
    await isGone(viewer);
    await tab.click('.board-tile[aria-label="Season plan.pdf"]');
    await keyboard.press('Enter');
    await tab.waitForSelector('.pdfViewer canvas');
    if (printedFile) await tab.click('#media-print-btn');
    await keyboard.press('Escape');
    await isGone(viewer);
  });

  await step('writes a note on a player', async () => {
    await openPage('roster');
    await tab.click('roster-grid .row');
    await tab.waitForSelector(`${notes} [contenteditable]`);
    const measure = () =>
      tab.evaluate(notes => {
        const frame = document.querySelector<HTMLElement>(notes)!;
        return { height: frame.offsetHeight, gap: frame.querySelector('legend')!.offsetWidth < 60 };
      }, notes);
    const before = await measure();
    await tab.click(`${notes} [contenteditable]`);
    expect(await measure()).toEqual({ height: before.height, gap: true });
    await keyboard.type('Strong left foot');
    await keyboard.press('Escape');
    await isGone(notes);
  });

  await step('starts a call and leaves it', async () => {
    await openPage('chat/chats/5');
    await tab.click('#chat-toolbar-start-video-call-btn');
    const inMeeting = (selector: string) =>
      tab.evaluate(selector => {
        const frame = document.querySelector<HTMLIFrameElement>('zel-video-call iframe');
        return frame?.contentDocument?.querySelectorAll(selector).length ?? 0;
      }, selector);
    await expect.poll(() => inMeeting('li')).toBe(1);
    await tab.evaluate(() => {
      const meeting = document.querySelector<HTMLIFrameElement>('zel-video-call iframe')!.contentDocument!;
      meeting.getElementById('meeting-hang-up-btn')!.click();
    });
    await isGone(callWindow);
  });

  await step('looks an event up in the calendar', async () => {
    await openPage('calendar');
    await tab.click('zel-grid-event .open');
    await tab.waitForSelector('calendar-event-detail h2');
  });

  await step('writes a quiz', async () => {
    await openPage('quiz/quiz-new');
    await tab.waitForSelector('quiz-settings-fields');
    await keyboard.type('Corners');
    await tab.click('#quiz-admin-stepper-add-questions-btn');
    await tab.click('#quiz-questions-new-question-btn');
    await tab.waitForSelector('#quiz-question-edit-name');
    await keyboard.type('Who takes them?');
    for (const [index, answer] of ['Simon', 'Hugo'].entries()) {
      await tab.click(`answers-list-edit .option:nth-child(${index + 1}) textarea`);
      await keyboard.type(answer);
    }
    await tab.click('#answers-list-edit-select-one-0');
    await tab.click('#quiz-new-view-save-btn');
    await tab.waitForSelector('.board-tile[aria-label="Corners"]');
  });

  await step('finds the PDF printed', async () => {
    if (printedFile) await expect.poll(() => existsSync(printedFile)).toBe(true);
  });
});
