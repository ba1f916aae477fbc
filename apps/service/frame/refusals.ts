import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { RelyingRecord } from '#contracts/error-envelope.ts';

interface RefusalOptions extends ErrorOptions {
  /** What would break. The page links to each. */
  reliedOnBy?: RelyingRecord[];
}

/** Thrown by whatever refuses a request; the frame undoes its writes and words the envelope. */
export class Refusal extends Error {
  readonly status: ContentfulStatusCode;
  readonly code: string;
  readonly reliedOnBy: RelyingRecord[] | undefined;

  constructor(
    status: ContentfulStatusCode,
    code: string,
    message: string,
    options?: RefusalOptions,
  ) {
    super(message, options);
    this.reliedOnBy = options?.reliedOnBy;
    this.name = 'Refusal';
    this.status = status;
    this.code = code;
  }
}

export function invalid(message: string): Refusal {
  return new Refusal(400, 'VALIDATION_ERROR', message);
}

export function unauthenticated(): Refusal {
  return new Refusal(401, 'AUTHENTICATION_REQUIRED', 'Sign in to continue.');
}

export function forbidden(message = 'You are not allowed to do this.'): Refusal {
  return new Refusal(403, 'FORBIDDEN', message);
}

export function notFound(): Refusal {
  return new Refusal(404, 'NOT_FOUND', 'Nothing was found here.');
}

/** The request is sound, but the present state does not allow it. */
export function conflict(code: string, message: string): Refusal {
  return new Refusal(409, code, message);
}
