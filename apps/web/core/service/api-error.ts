import type { ErrorEnvelope, RelyingRecord } from '#contracts/error-envelope.ts';
import type { Language } from '#contracts/language.ts';

/** A refusal by the service or by the client itself. Callers decide by `code`, never by wording. */
export class ApiError extends Error {
  override readonly name = 'ApiError';
  readonly code: string;
  readonly status: number;
  /** Shown to people as the reference of a failure. */
  readonly requestId: string | undefined;
  /** What would break if the record went. */
  readonly reliedOnBy: readonly RelyingRecord[];
  /** What has been found out about it, in place of the general words for its code. */
  explain?: (language: Language) => string;

  constructor(
    code: string,
    message: string,
    status: number,
    requestId?: string,
    reliedOnBy: readonly RelyingRecord[] = [],
  ) {
    super(message);
    this.code = code;
    this.status = status;
    this.requestId = requestId;
    this.reliedOnBy = reliedOnBy;
  }
}

/** Empty where nobody answered. */
export function codeOf(failure: unknown): string {
  return failure instanceof ApiError ? failure.code : '';
}

export function hasCode(failure: unknown, ...codes: readonly string[]): boolean {
  return codes.includes(codeOf(failure));
}

/** The service has looked at it and not done it. After any other failure it may have. */
export function isRefusal(failure: unknown): failure is ApiError {
  return (
    failure instanceof ApiError && failure.status < 500 && ![401, 429].includes(failure.status)
  );
}

/**
 * What a successful answer holds, for every client: nothing where it is empty by its status. Taken as
 * it arrives: `Answer` is the caller's word for it, not a check.
 */
export async function readAnswer<Answer>(answer: Response): Promise<Answer> {
  await expectSuccess(answer);
  return answer.status === 204 ? (undefined as Answer) : answer.json();
}

/** Gives a successful answer back unread, and throws any other as an `ApiError`. */
export async function expectSuccess(answer: Response): Promise<Response> {
  if (answer.ok) return answer;
  // A proxy in between may answer with a page of its own instead of an envelope.
  const envelope: ErrorEnvelope | null = await answer.json().catch(() => null);
  throw new ApiError(
    envelope?.error?.code ?? 'REQUEST_FAILED',
    envelope?.error?.message ?? 'Request failed.',
    answer.status,
    envelope?.error?.requestId,
    envelope?.error?.reliedOnBy,
  );
}
