interface Size {
  width: number;
  height: number;
}

/** A window that loses more height than this without changing its width makes room for a keyboard. */
const keyboardHeight = 120;

/** Browsers don't tell when the on-screen keyboard shows; the window's height does. */
export class KeyboardGuess {
  constructor(private size: Size) {}

  /** Whether the keyboard has come or gone with this new size; nothing when it says neither. */
  resize(size: Size): boolean | undefined {
    const lost = this.size.height - size.height;
    if (size.width !== this.size.width) this.size = size;
    else if (lost > keyboardHeight) return true;
    else if (lost > 0) this.size = size;
    else if (lost === 0) return false;
    return undefined;
  }
}
