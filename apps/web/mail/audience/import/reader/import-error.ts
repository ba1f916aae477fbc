export type ImportErrorCode = 'IMPORT_EMPTY' | 'IMPORT_UNSUPPORTED_FILE' | 'IMPORT_UNREADABLE';

/** Why nothing can be read from what somebody chose or pasted. */
export class ImportError extends Error {
  readonly code: ImportErrorCode;

  constructor(code: ImportErrorCode, options?: ErrorOptions) {
    super(code, options);
    this.name = 'ImportError';
    this.code = code;
  }
}
