import { Injectable, inject } from '@angular/core';
import { EMPTY, fromEvent } from 'rxjs';
import { KeyboardEvents } from '../keyboard-events';
import { KEYBOARD_PLUGIN } from '../plugins/shell-plugins';

@Injectable()
export class IosKeyboardEvents extends KeyboardEvents {
  private readonly keyboard = inject(KEYBOARD_PLUGIN);

  async onDidShow(listener: () => void) {
    await this.keyboard.addListener('keyboardDidShow', listener);
  }

  async onViewportKeyboard(onShow: () => void, onHide: () => void) {
    await this.keyboard.addListener('keyboardDidShow', onShow);
    await this.keyboard.addListener('keyboardWillHide', onHide);
  }

  async onChatKeyboard() {}

  primaryMenuShown() {
    return fromEvent(window, 'keyboardWillShow');
  }

  primaryMenuHidden() {
    return fromEvent(window, 'keyboardWillHide');
  }

  sheetHidden() {
    return fromEvent(window, 'native.keyboardhide');
  }

  androidShown() {
    return EMPTY;
  }

  androidHidden() {
    return EMPTY;
  }

  shown() {
    return fromEvent(window, 'native.keyboardshow');
  }
}
