/*
 * Checks how edits are merged into stored settings and how the two ends of the quiet hours affect
 * each other. With stored settings, a row names only the expected differences and the rest must
 * stay equal; after a failed load, it names everything that may be sent.
 */
import { expect, test } from 'vitest';
import type { ChatMemberSettings } from '#contracts/communications/chat.ts';
import { quietHoursWith, type StatusForm, settingsToSave } from './status-rules.ts';

/**
 * Without an offset this is local time, as are the expected times given to `iso`, so the results
 * agree whatever the zone of the machine.
 */
const NOW = new Date('2026-03-25T10:00');
const iso = (local: string) => new Date(local).toISOString();

const STORED: ChatMemberSettings = {
  ...{ availability: 'away', statusText: 'Out', statusEmoji: '🌴', statusUntil: iso('2026-04-01') },
  ...{ readReceipts: false, quietFrom: 0, quietTo: 7, keywords: ['invoice', 'launch'] },
};

test.each<[Partial<StatusForm>, Partial<ChatMemberSettings>]>([
  [{}, {}],
  [{ statusText: '  ' }, { statusText: null }],
  [{ clearAfter: 'never' }, { statusUntil: null }],
  [{ clearAfter: 'in4h' }, { statusUntil: iso('2026-03-25T14:00') }],
  [{ clearAfter: 'today' }, { statusUntil: iso('2026-03-25T23:59') }],
  [{ clearAfter: 'thisWeek' }, { statusUntil: iso('2026-04-01T10:00') }],
  [{ keywords: ' tile ، a,عرض,  oak ' }, { keywords: ['tile', 'عرض', 'oak'] }],
  [{ keywords: 'ab,'.repeat(25) }, { keywords: Array(20).fill('ab') }],
])('the change %j is saved with all other settings', (changes, saved) => {
  expect(settingsToSave(STORED, changes, NOW)).toEqual({ ...STORED, ...saved });
});

// The last row also expects a null `statusUntil`, because a new text replaces the old ending.
test.each<[Partial<StatusForm>, Partial<ChatMemberSettings>]>([
  [{}, {}],
  [{ availability: 'dnd' }, { availability: 'dnd' }],
  [{ statusText: 'Lunch' }, { statusText: 'Lunch', statusUntil: null }],
])('after a failed load, %j wipes nothing else', (changes, saved) => {
  expect(settingsToSave(null, changes, NOW)).toEqual(saved);
});

// In the first row the missing end is filled in: (22 + 9) % 24 = 7.
test.each([
  ['quietFrom', 22, { quietFrom: null, quietTo: null }, { quietFrom: 22, quietTo: 7 }],
  ['quietTo', 6, { quietFrom: 23, quietTo: 7 }, { quietFrom: 23, quietTo: 6 }],
  ['quietTo', null, { quietFrom: 23, quietTo: 7 }, { quietFrom: null, quietTo: null }],
] as const)('with %s at %s, %j becomes %j', (end, hour, before, after) => {
  expect(quietHoursWith(before, end, hour)).toEqual(after);
});
