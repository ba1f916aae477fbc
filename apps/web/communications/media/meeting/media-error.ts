/*
 * Turns whatever a failed media operation threw into one text for the person: a known capture
 * failure gets its fixed wording, another error keeps its own message.
 */
import { INSECURE_PAGE_MESSAGE } from '#communications/media/devices/capture.ts';
import {
  type CaptureFailure,
  classifyCaptureFailure,
} from '#communications/media/devices/capture-failure.ts';

/** The panel's notices recognise these by their wording. */
const MESSAGES: Record<CaptureFailure, string> = {
  denied: 'Device permission was denied. Allow access in your browser, then try again.',
  missing: 'No matching device was found. Connect a microphone or camera.',
  busy: 'This device is busy or unavailable. Close other apps using it.',
  insecure: INSECURE_PAGE_MESSAGE,
};

export function mediaError(failure: unknown): string {
  // Anything can be thrown, so a value that is no Error gets a general text.
  if (!(failure instanceof Error)) return 'Media operation failed.';
  const known = classifyCaptureFailure(failure);
  return known ? MESSAGES[known] : failure.message;
}
