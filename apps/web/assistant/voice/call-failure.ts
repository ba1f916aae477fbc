/**
 * An error whose code is also its message, so that a catcher can read the reason without parsing
 * text.
 */
export class CallFailure extends Error {
  readonly code: string;

  constructor(code: string, options?: ErrorOptions) {
    super(code, options);
    this.code = code;
  }
}
