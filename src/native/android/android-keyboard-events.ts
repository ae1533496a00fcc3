import { Injectable, inject } from '@angular/core';
import { fromEvent } from 'rxjs';
import { KeyboardEvents } from '../keyboard-events';
import { KEYBOARD_PLUGIN } from '../plugins/shell-plugins';

@Injectable()
export class AndroidKeyboardEvents extends KeyboardEvents {
  private readonly keyboard = inject(KEYBOARD_PLUGIN);

  async onDidShow(listener: () => void) {
    await this.keyboard.addListener('keyboardDidShow', listener);
  }

  async onViewportKeyboard() {}

  async onChatKeyboard(onShow: () => void, onHide: () => void) {
    await this.keyboard.addListener('keyboardDidShow', onShow);
    await this.keyboard.addListener('keyboardWillHide', onHide);
  }

  primaryMenuShown() {
    return this.shown();
  }

  primaryMenuHidden() {
    return this.sheetHidden();
  }

  sheetHidden() {
    return fromEvent(window, 'native.keyboardhide');
  }

  androidShown() {
    return this.shown();
  }

  androidHidden() {
    return this.sheetHidden();
  }

  shown() {
    return fromEvent(window, 'native.keyboardshow');
  }
}
