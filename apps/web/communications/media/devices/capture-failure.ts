export type CaptureFailure = 'denied' | 'missing' | 'busy' | 'insecure';

const FAILURE_BY_NAME = new Map<unknown, CaptureFailure>([
  ['NotAllowedError', 'denied'],
  ['PermissionDeniedError', 'denied'],
  ['NotFoundError', 'missing'],
  ['OverconstrainedError', 'missing'],
  ['NotReadableError', 'busy'],
  ['TrackStartError', 'busy'],
  ['SecurityError', 'insecure'],
]);

/** Why a microphone, camera or screen did not open; nothing for a failure of another kind. */
export function classifyCaptureFailure(failure: unknown): CaptureFailure | undefined {
  return FAILURE_BY_NAME.get(failureField(failure, 'name'));
}

/** Not every browser throws real errors. */
export function failureField(failure: unknown, field: string): unknown {
  return Reflect.get(Object(failure), field);
}
