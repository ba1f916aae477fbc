import { LIVE_VERSION, type LiveFrame, type ServerFrame } from '#contracts/office/live.ts';

const REQUEST_ID_BYTES = 16;

export function writeFrame(type: string, payload: object, sessionId?: string): string {
  const bytes = crypto.getRandomValues(new Uint8Array(REQUEST_ID_BYTES));
  const requestId = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  const timestamp = Date.now();
  const frame: LiveFrame = {
    type,
    payload,
    version: LIVE_VERSION,
    requestId,
    timestamp,
    sessionId,
  };
  return JSON.stringify(frame);
}

/** Null for what is not JSON or of another version. Payloads are taken as they come. */
export function readFrame(text: string): ServerFrame | null {
  try {
    const frame: ServerFrame | null = JSON.parse(text);
    return frame?.version === LIVE_VERSION ? frame : null;
  } catch {
    return null;
  }
}
