interface Size {
  width: number;
  height: number;
}

/** A window that loses more height than this without changing its width makes room for a keyboard. */
const keyboardHeight = 120;

/** Browsers don't tell whether the on-screen keyboard shows; the window's height does. */
export class KeyboardGuess {
  constructor(private size: Size) {}

  isShown(size: Size) {
    if (size.width === this.size.width && this.size.height - size.height > keyboardHeight) return true;
    this.size = size;
    return false;
  }
}
