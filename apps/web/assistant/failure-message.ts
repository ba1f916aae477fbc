import { ApiError } from '#core/service/api-error.ts';

/** The service's own words; empty for the browser's, such as "Failed to fetch". */
export function failureMessage(failure: unknown): string {
  return failure instanceof ApiError ? failure.message : '';
}
