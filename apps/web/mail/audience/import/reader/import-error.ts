/** Why nothing can be read from what somebody chose or pasted. */
export class ImportError extends Error {
  override readonly name = 'ImportError';
  readonly code: 'IMPORT_EMPTY' | 'IMPORT_UNSUPPORTED_FILE' | 'IMPORT_UNREADABLE';

  constructor(code: ImportError['code'], options?: ErrorOptions) {
    super(code, options);
    this.code = code;
  }
}
