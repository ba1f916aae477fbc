/*
 * Gathers the requests around meetings into one object of named functions, so that callers need
 * not know methods or paths. Parts of a path that begin with a colon, such as `:id`, stand for
 * values that differ from call to call.
 */
import type { CommunicationsCalls } from '#contracts/communications/communications-calls.ts';
import { productApi } from '#core/service/product-api.ts';

/** What lies around the meetings themselves: the policy, captures and support sessions. */
export function communicationsApi(organizationId: string) {
  // The organization is bound once here and appears in none of the routes below, so another
  // organization needs another object.
  const call = productApi.calls<CommunicationsCalls>(organizationId);
  // Of these calls, only `savePolicy` is marked repeatable.
  return {
    status: call('GET communications/status'),
    savePolicy: call('POST communications/policy', { repeatable: true }),
    countOlder: call('GET communications/policy/older'),
    captures: call('GET communications/meetings/:id/captures'),
    startRecording: call('POST communications/meetings/:id/recordings'),
    stopRecording: call('POST communications/meetings/:id/recordings/:recordingId/stop'),
    transcribe: call('POST communications/meetings/:id/recordings/:recordingId/transcribe'),
    deleteRecording: call('POST communications/meetings/:id/recordings/:recordingId/delete'),
    transcript: call('GET communications/meetings/:id/transcripts/:transcriptId'),
    deleteTranscript: call('POST communications/meetings/:id/transcripts/:transcriptId/delete'),
    supportSessions: call('GET communications/support'),
    createSupport: call('POST communications/support'),
    acceptSupport: call('POST communications/support/:id/accept'),
    endSupport: call('POST communications/support/:id/end'),
  };
}
