/*
 * Turns anything thrown into a JSON error response: a `Refusal` keeps its status and code, a Zod
 * error becomes an invalid request, and the rest a 500.
 */
import { core } from 'zod';
import { invalid, Refusal } from '#service/frame/refusals.ts';

/** The one place where a failure becomes the error envelope. */
export function errorAnswer(failure: unknown, requestId: string): Response {
  const { status, code, message, reliedOnBy } = asRefusal(failure, requestId);
  const headers = { 'Cache-Control': 'no-store', 'X-Request-Id': requestId };
  return Response.json({ error: { code, message, requestId, reliedOnBy } }, { status, headers });
}

function asRefusal(failure: unknown, requestId: string): Refusal {
  if (failure instanceof Refusal) return failure;
  if (failure instanceof core.$ZodError) return invalid(failure.issues.map(describe).join('; '));
  // The cause goes only to the log; the request id in the answer leads to it.
  console.error(`Request ${requestId} failed:`, failure);
  return new Refusal(500, 'INTERNAL_ERROR', 'Something went wrong in the service.');
}

function describe({ path, message }: core.$ZodIssue): string {
  // A path of `['lines', 0, 'name']` reads `lines.0.name`.
  return path.length > 0 ? `${path.join('.')}: ${message}` : message;
}
