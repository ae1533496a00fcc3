/** The functions of a page that the tests in Firefox and WebKit can use. Selectors must be plain CSS. */
export interface Tab {
  goto(address: string): Promise<unknown>;
  resize(width: number, height: number): Promise<void>;
  click(selector: string): Promise<void>;
  waitForSelector(selector: string): Promise<unknown>;
  evaluate<Result>(script: () => Result): Promise<Awaited<Result>>;
  evaluate<Result, Value>(script: (value: Value) => Result, value: Value): Promise<Awaited<Result>>;
  readonly keyboard: { type(text: string): Promise<void>; press(keys: string): Promise<void> };
  readonly mouse: { move(x: number, y: number): Promise<void>; down(): Promise<void>; up(): Promise<void> };
}
