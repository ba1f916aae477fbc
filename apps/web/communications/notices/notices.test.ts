/*
 * Runs the notice builders and the label helpers on sample values and checks the codes, hints and
 * texts that come out. Tables of errors pass through `communicationsErrorCode` and
 * `describeCommunicationsError`, tables of status values through `communicationsStatusNotice`. The
 * last test shows that a failure which has passed through `noticingDoubt` gets a different hint
 * from the same failure taken plain.
 */
import { expect, test } from 'vitest';
import { mediaError } from '#communications/media/meeting/media-error.ts';
import { ApiError } from '#core/service/api-error.ts';
import { noticingDoubt } from '#core/service/retry-keys.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import { commsText, communicationsLabel, connectedCountLabel, formatFileSize } from './labels.ts';
import {
  communicationsErrorCode,
  communicationsStatusNotice,
  describeCommunicationsError,
} from './notices.ts';

/**
 * The name is assigned afterwards because the `Error` constructor takes none.
 */
const named = (name: string) => Object.assign(new Error('It failed'), { name });
const refusal = (code: string) => new ApiError(code, 'Refused', 403, 'request-7');

test.each([
  ['NotAllowedError', 'DEVICE_DENIED'],
  ['OverconstrainedError', 'DEVICE_NOT_FOUND'],
  ['NotReadableError', 'DEVICE_BUSY'],
  ['SecurityError', 'DEVICE_INSECURE'],
])('%s is %s, also once the media client has worded it', (name, code) => {
  // The same failure is classified raw and as `mediaError` returns it; both routes have to end in
  // one code.
  expect([named(name), mediaError(named(name))].map(communicationsErrorCode)).toEqual([code, code]);
});

// Each row ends with just the fields that matter to it. The code 'constructor' stands for a name
// that every object inherits: it must not be found in the table of known errors.
test.each([
  [named('NotAllowedError'), 'member', null, { tone: 'warning' }],
  [named('NotAllowedError'), 'guest', 'cmHintGuest', {}],
  [new TypeError('Failed to fetch'), 'member', null, { code: 'NETWORK' }],
  [
    'the room fell silent',
    'member',
    'cmHintTryLater',
    { code: 'MEDIA_CONNECTION', callsUnavailable: true },
  ],
  [
    refusal('CALLS_DISABLED'),
    'admin',
    'cmHintCheckSettings',
    { code: 'CALLS_DISABLED', tone: 'warning', callsUnavailable: true },
  ],
  [refusal('FORBIDDEN'), 'member', 'cmHintAskAdmin', { tone: 'error', reference: null }],
  [refusal('FORBIDDEN'), 'admin', 'cmHintCheckRoles', { callsUnavailable: false }],
  [refusal('constructor'), 'guest', null, { code: 'UNKNOWN', reference: 'request-7' }],
  [undefined, 'member', null, { code: 'UNKNOWN', reference: null }],
] as const)('%s, told to a %s, has the hint %s', (error, audience, hintKey, rest) => {
  // A null key stays null, so those rows demand that no hint is given.
  const hint = hintKey && commsText('ar', hintKey);
  expect(describeCommunicationsError(error, audience, 'ar')).toMatchObject({ hint, ...rest });
});

// 'new_reason' is not a known reason, so the health decides: 'available' means no notice, hence
// undefined.
test.each([
  [{ reason: 'new_reason', health: 'available' }, undefined],
  [{ reason: 'encryption_policy', health: 'available' }, 'encryption_policy'],
  [{ health: 'degraded' }, 'provider_unavailable'],
  [null, 'provider_unavailable'],
])('the status %o gives the notice %s', (status, code) => {
  expect(communicationsStatusNotice(status, 'member', 'en')?.code).toBe(code);
});

test('labels and formats cope with whatever they are given', () => {
  const labels = ['active', 'on_hold', 'toString', ''].map((value) =>
    communicationsLabel('status', value, 'en'),
  );
  expect(labels).toEqual(['In progress', 'on hold', 'toString', '']);
  expect([connectedCountLabel(1, 'en'), connectedCountLabel(2, 'ar')]).toEqual([
    '1 person connected',
    'المتصلون: 2',
  ]);
  // Sizes are rounded up to whole kilobytes: 1 byte gives 1 kB, 1025 bytes give 2 kB.
  expect([1, 1025].map((bytes) => formatFileSize(bytes, 'en'))).toEqual(['1 kB', '2 kB']);
  expect([null, 'soon'].map((time) => formatDateTime(time, 'en'))).toEqual(['', '']);
});

test('a change that was sent and got no answer may have been done', async () => {
  const failure = new TypeError('Failed to fetch');
  // `toBe` demands the very same error object, since the notice below is built from `failure`
  // itself.
  await expect(noticingDoubt(() => Promise.reject(failure))).rejects.toBe(failure);
  const { code, hint } = describeCommunicationsError(failure, 'guest', 'en');
  expect([code, hint]).toEqual(['NETWORK', expect.stringContaining('may have been done')]);
});
