import type { DictionaryKey } from '#core/texts/dictionary.ts';

type KeysByCode = Readonly<Record<string, DictionaryKey>>;

/** For any other code the voice status shows "voiceErrUnavailable". */
export const VOICE_ERROR_KEYS: KeysByCode = {
  mic_denied: 'voiceErrMicDenied',
  mic_missing: 'voiceErrMicMissing',
  mic_busy: 'voiceErrMicBusy',
  insecure_context: 'voiceErrInsecure',
};

/** Camera and screen in a huddle. Any other code shows no error line. */
export const HUDDLE_ERROR_KEYS: KeysByCode = {
  huddle_required: 'huddleErrRequired',
  visitors_only: 'huddleErrVisitorsOnly',
  cam_denied: 'huddleErrCamDenied',
  cam_missing: 'huddleErrCamMissing',
  cam_busy: 'huddleErrCamBusy',
  cam_unavailable: 'huddleErrCamera',
  screen_unavailable: 'huddleErrScreen',
  camera_not_allowed: 'huddleErrNotAllowed',
  screen_not_allowed: 'huddleErrNotAllowed',
};

/** In session storage: the invitation to voice was dismissed in this tab. */
export const VOICE_INVITE_DISMISSED_KEY = 'velkari:voice-invite-dismissed';
